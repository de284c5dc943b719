/* The modes of the cloud service, whose lists go to the server in one field each. */
window.QivClassic.define('cairnelExtension', ['qivSource'], ({ Source }) => ({
  cairnelSource: Source.extend({
    beforeSave() {
      window.rezirarurez_source_restrict_hostDynList.updateConfigItem(document.forms.frmBookmark);
    },
  }),
}));
