/*
 * Publishes the functions of the onto popup: opening and closing tabs, its menus, and cleaning,
 * validating and posting the entry form. The controller and view bridge units are evaluated first.
 */
import './qivController';
import './qivViewBridge';
import { menuOntoAddTab } from '@classic/mod/onto/class-menu';
import { clean_field, ontoCleanString, ontValidate, postFormOnto } from '@classic/mod/onto/entry-form';
import {
  additemOntoMenu,
  addOntoTab,
  closeOntotab,
  initTabview,
  ON_INIT_TABVIEW_ONTO,
  showontoQIVdialog,
  tabMenuOnto,
} from '@classic/mod/onto/onto-tabs';
import { publish } from '@classic/shell/publish';

/**
 * ON_INIT_TABVIEW_ONTO is published beside the functions of the same tabs module.
 */
export default publish({
  showontoQIVdialog,
  initTabview,
  addOntoTab,
  closeOntotab,
  tabMenuOnto,
  additemOntoMenu,
  menuOntoAddTab,
  postFormOnto,
  ontValidate,
  clean_field,
  ontoCleanString,
  ON_INIT_TABVIEW_ONTO,
});
