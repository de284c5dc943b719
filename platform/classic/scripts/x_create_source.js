/* The factory of the form objects: an extension's class is the global of its mode's name. */
window.QivClassic.define('createSource', ['qivSource'], ({ Source }) => ({
  createSource(mode, id, formData) {
    const name = mode.startsWith('qiv_') ? 'cairnel' : mode;
    return new (window[`${name}Source`] ?? Source)(id, formData, mode);
  },
}));
