/*
 * Checks what AdsConsent.Init tells the ad service about the user's consent. Form answers with
 * preset values and notes whether it was shown, and the service from AdLoaderTests receives the
 * result.
 */
using Movaria.Game.Ads;

namespace Movaria.Game.Tests.Ads;

public sealed class AdsConsentTests
{
    /// <summary>
    /// With status Obtained, 2878 must stand as a whole number in the middle part of the text.
    /// Behind "dv." it does not count, nor does 12878.
    /// </summary>
    [Theory]
    [InlineData(ConsentStatus.NotRequired, "", true)]
    [InlineData(ConsentStatus.Obtained, "1~55.2878~dv.12", true)]
    [InlineData(ConsentStatus.Obtained, "1~77~dv.2878", false)]
    [InlineData(ConsentStatus.Obtained, "1~12878~dv.5", false)]
    [InlineData(ConsentStatus.Required, "", false)]
    public void Only_who_has_been_named_has_the_consent(ConsentStatus status, string agreed, bool isGiven)
    {
        using var game = new GameHost();
        var (form, ads) = (new Form { Status = status, AdditionalConsent = agreed }, new AdLoaderTests.Service());
        game.Finish(new AdsConsent(form, ads, game.Log).Init());
        // The form is asked for in every case, even where no consent is required.
        Assert.Equal((isGiven, true), (ads.HasUserConsent, form.WasShown));
    }

    [Fact]
    public void No_form_comes_when_nobody_knows_the_law()
    {
        using var game = new GameHost();
        // The update fails, so Init must stop before the form and leave the consent at false.
        var (form, ads) = (new Form { Error = new ConsentError(2, "no connection") }, new AdLoaderTests.Service());
        game.Finish(new AdsConsent(form, ads, game.Log).Init());
        Assert.Equal((false, false), (ads.HasUserConsent, form.WasShown));
    }

    private sealed class Form : IConsentService
    {
        public ConsentStatus Status { get; init; }

        public string AdditionalConsent { get; init; } = "";

        public ConsentError? Error { get; init; }

        public bool WasShown { get; private set; }

        public Task<ConsentError?> UpdateInformation() => Task.FromResult(Error);

        public Task<ConsentError?> ShowFormIfRequired()
        {
            WasShown = true;
            return Task.FromResult<ConsentError?>(null);
        }
    }
}
