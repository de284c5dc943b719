/* A newspaper. The server tries a subscriber's login before the source is saved. */
window.QivClassic.define('pressExtension', ['qivSource'], ({ Source }) => ({
  pressSource: Source.extend({
    validateAuthentication(onSuccess) {
      const [login, password] = ['login', 'passwd'].map((name) =>
        document.querySelector(`#pack_source_${name}_press`),
      );
      this.needAuthentication =
        login.value !== '' && (login.value !== login.defaultValue || password.value !== '');
      return Source.prototype.validateAuthentication.call(this, onSuccess);
    },
  }),
}));
