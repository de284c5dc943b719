/* Shows an entry in the ontology window, which is opened if need be. */
window.openOntologyEntry = (uri, concept, mode, classname, whenBlocked) => {
  const opened = window.Qiv.getView().openWindow({ name: 'ontology', width: 900, height: 760 });
  if (!opened) window.showInformDialog(whenBlocked);
  else if (opened.firstinit) opened.showontoQIVdialog(uri, [concept], mode, '', classname);
  else opened.location = `/mod/onto/window.php?${new URLSearchParams({ uri, concept, mode, classname })}`;
};
