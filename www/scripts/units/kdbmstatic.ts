/*
 * Gathers the editing, entry-list, validation and coordinate functions of the kdbm modules into
 * one published set, with no logic of its own.
 */
import { Add, kdbFormCancel, Update, UpdateGisForm } from '@classic/mod/kdbm/editor';
import {
  CheckAll,
  Delete,
  EntityDecode,
  GetFrameDoc,
  Letter,
  selectit,
  showTicks,
  UnCheckAll,
  UpdateKdbmArea,
  xExport,
} from '@classic/mod/kdbm/entry-list';
import { kdbGisValidate, kdbValidate, onEditFormValidate } from '@classic/mod/kdbm/saving';
import { checkCoordinate } from '@classic/mod/kdbm/values';
import { publish } from '@classic/shell/publish';

/**
 * The shorthand keys are the published names, so renaming an import above also renames what is
 * published.
 */
export default publish({
  UpdateKdbmArea,
  GetFrameDoc,
  Letter,
  CheckAll,
  UnCheckAll,
  showTicks,
  EntityDecode,
  selectit,
  xExport,
  Delete,
  Add,
  Update,
  UpdateGisForm,
  kdbFormCancel,
  kdbValidate,
  kdbGisValidate,
  checkCoordinate,
  onEditFormValidate,
});
