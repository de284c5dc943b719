/*
 * Publishes the functions that act on sources, in two groups: those for existing sources, such as
 * deleting, purging, changing state and showing statistics, and those behind the source form. The
 * form group covers adding and editing, mode selection, custom feeds, preview and the rows for
 * filters, test addresses and topology. The dialog unit is evaluated first, and the sources module
 * and monitoring units load this one for its effect.
 */
import './qivDialog';
import {
  deleteSource,
  showSourceSupport,
  showSourceProfile,
  showSourceUseMap,
  showStats,
  staticChangeState,
  staticPurgeSource,
  updateSourcesList,
} from '@classic/mod/sources/actions';
import { addSource, showCGU } from '@classic/mod/sources/form/add-source';
import { checkCustomParam, showAskForCustomFeed } from '@classic/mod/sources/form/custom-feed';
import { editSource } from '@classic/mod/sources/form/edit-source';
import { getModuleToLoad, onChangeForm, validateSaveBM } from '@classic/mod/sources/form/form-object';
import {
  getConnectorForm,
  onScriptSelected,
  selectMode,
  showModeSelector,
} from '@classic/mod/sources/form/modes';
import { cairnelPreview } from '@classic/mod/sources/form/preview';
import {
  addFilterRule,
  addTestUrl,
  addTopologyOption,
  changeMode,
  changeTopology,
} from '@classic/mod/sources/form/rows';
import { publish } from '@classic/shell/publish';

/**
 * The keys are the names a page can call, so renaming an import here would break markup that uses
 * the old name.
 */
export default publish({
  deleteSource,
  staticChangeState,
  staticPurgeSource,
  updateSourcesList,
  showStats,
  showSourceProfile,
  showSourceUseMap,
  showSourceSupport,

  // The server's form of a source
  editSource,
  addSource,
  showCGU,
  selectMode,
  showModeSelector,
  getConnectorForm,
  onScriptSelected,
  onChangeForm,
  getModuleToLoad,
  validateSaveBM,
  addFilterRule,
  addTestUrl,
  addTopologyOption,
  changeMode,
  changeTopology,
  cairnelPreview,
  checkCustomParam,
  showAskForCustomFeed,
});
