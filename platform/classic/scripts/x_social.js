/* A social network, which must authorise the platform. A real one would show its own page before the token is asked for. */
window.QivClassic.define('socialExtension', ['qivSource'], ({ Source }) => ({
  socialSource: Source.extend({
    requireOAuth: true,

    isAuthenticatedWithOAuth() {
      if (Source.prototype.isAuthenticatedWithOAuth.call(this)) return true;
      const account = document.querySelector('#bm_social_oauth_label');
      window.showInformDialog(account.dataset.missing, () =>
        setTimeout(() => account.querySelector('button').focus()),
      );
      return false;
    },
  }),
}));
