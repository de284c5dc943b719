/* A feed. Browsers and readers write its address in a scheme of their own. */
window.QivClassic.define('rssExtension', ['qivSource'], ({ Source }) => ({
  rssSource: Source.extend({
    beforeSave() {
      const field = document.querySelector('#bm_url');
      field.value = field.value.trim().replace(/^feed:\/\//, 'https://');
    },
  }),
}));
