import './qivDialog';
import {
  deleteSource,
  showSourceUseMap,
  showStats,
  staticChangeState,
  staticPurgeSource,
  updateSourcesList,
} from '@classic/mod/sources/actions';
import { editSource } from '@classic/mod/sources/form/edit-source';
import { publish } from '@classic/shell/publish';

export default publish({
  deleteSource,
  staticChangeState,
  staticPurgeSource,
  updateSourcesList,
  showStats,
  showSourceUseMap,
  editSource,
});
