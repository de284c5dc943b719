/** The one door to the view framework: what it offers, with our models, relations and lists on top. */
export { default as $ } from 'jquery';
export { Application, Behavior, CollectionView, InPlaceRegion, MnObject, Region, View } from './view';
export { Router, history } from './history';
export { Model, type Computed, type ComputedTable } from './model';
export { RelationalModel, type FindOptions } from './relational-model';
export { isDeleted } from './identity';
export { many, one, type Relations } from './relations';
export { Collection, type ListOptions } from './collection';
export {
  PageableCollection,
  type PageableOptions,
  type PageOptions,
  type PageState,
  type PagingMode,
} from './pageable-collection';
export { DeepModel } from './deep-model';
export { contentOf, mergeList, mergeRecord, Opening } from './opening';
export { Selection, type SelectionChange } from './selection';
export { modelFactory } from './model-factory';
export { isList, parseId } from './json-ld';
export { countChanges, expecting, isRecord, isSomething, noteChange } from './answers';
export { ALL_ITEMS, BARE, onlySet, queryParts, queryText, type Query } from './query';
export { restUrl, sync, type Actions } from './request';
export type { ModelClass } from './registry';
export type {
  AnyCollection,
  AnyModel,
  AddOptions,
  Bindings,
  Callback,
  Comparator,
  Given,
  Id,
  JsonOptions,
  Notifier,
  RequestOptions,
  SetOptions,
  SyncMethod,
} from 'backbone';
export type {
  AnyView,
  BehaviorClass,
  BehaviorDefinition,
  BehaviorTable,
  CollectionViewOptions,
  Ending,
  RegionDefinition,
  RegionOptions,
  ViewClass,
  ViewOptions,
} from 'backbone.marionette';
export { compareValues } from './compare';
export { adoptChildren, setRendered } from './internals';
