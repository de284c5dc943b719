/* A site, which is read to some depth. */
window.QivClassic.define('webExtension', ['qivSource'], ({ Source }) => ({
  webSource: Source.extend({
    validateForm() {
      if (!Source.prototype.validateForm.call(this)) return false;
      const field = document.querySelector('#max_depth_val');
      // A depth of 5 passes and 6 is refused; text that isn't a number becomes NaN, fails the
      // comparison and is refused too.
      if (Number(field.value) <= 5) return true;
      window.showInformDialog(field.closest('[data-too-deep]').dataset.tooDeep, () =>
        setTimeout(() => field.focus()),
      );
      return false;
    },
  }),
}));
