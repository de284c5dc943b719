/** The one door to the view framework: what it offers, with our models, relations and lists on top. */
export { default as $ } from 'jquery';
export { Application, Behavior, CollectionView, InPlaceRegion, MnObject, Region, View } from './view';
export { Router, history } from './history';
export type {
  AnyCollection,
  AnyModel,
  AddOptions,
  Bindings,
  Callback,
  Comparator,
  Id,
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
  RegionDefinition,
  RegionOptions,
  ViewClass,
  ViewOptions,
} from 'backbone.marionette';
