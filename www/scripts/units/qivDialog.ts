/*
 * Publishes the dialog classes together with the functions that create and show them: plain,
 * tabbed, confirmation, information and custom. The tab view unit is evaluated first, and units
 * that open dialogs import this one for its effect.
 */
import './qivTabView';
import { DialogPanel } from '@classic/dialogs/dialog-panel';
import { showExportArea } from '@classic/dialogs/export-area';
import { createQIVDialog, DialogForm, showQIVDialog } from '@classic/dialogs/form-dialog';
import {
  createConfirmDialog,
  createInformDialog,
  InformationDialog,
  showConfirmDialog,
  showCustomDialog,
  showInformDialog,
} from '@classic/dialogs/messages';
import { createQIVDialogTabbed, DialogFormTabbed, showQIVDialogTabbed } from '@classic/dialogs/tabbed-dialog';
import { getEditFormParams } from '@classic/shell/io/edit-form';
import { publish } from '@classic/shell/publish';

/**
 * For the form, tabbed, inform and confirm dialogs, both the create and the show function are
 * published.
 */
export default publish({
  DialogPanel,
  DialogForm,
  DialogFormTabbed,
  InformationDialog,
  createQIVDialog,
  showQIVDialog,
  createQIVDialogTabbed,
  showQIVDialogTabbed,
  createInformDialog,
  showInformDialog,
  createConfirmDialog,
  showConfirmDialog,
  showCustomDialog,
  showExportArea,
  getEditFormParams,
});
