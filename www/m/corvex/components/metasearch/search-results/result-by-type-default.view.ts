/*
 * Draws the models of a result collection as rows, refills the page after a deletion, and hands
 * the search's filters and highlights down to the rows.
 */
import { CollectionView, type AnyModel, type PageableCollection } from '@/lib/mvc';
import { refillAfterDeletion } from './refill';
import ResultByTypeItemView, { type ResultItemOptions } from './result-by-type-item.view';

export interface ResultListOptions extends Pick<ResultItemOptions, 'highlights' | 'componentContext'> {
  collection: PageableCollection;
  cfg?: { filters?: object };
}

/** The results of a search as cards. */
export default class ResultByTypeDefaultView extends CollectionView<
  ResultListOptions,
  AnyModel,
  PageableCollection,
  ResultByTypeItemView
> {
  static childView = ResultByTypeItemView;

  initialize() {
    refillAfterDeletion(this);
  }

  className() {
    return 'result-list';
  }

  /**
   * Without a cfg the rows get an empty filters object, which they pass on when a result is
   * opened.
   */
  childViewOptions() {
    const { cfg, highlights, componentContext } = this.options;
    return { filters: cfg?.filters ?? {}, highlights, componentContext };
  }
}
