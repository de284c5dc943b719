import type { Filter, FilterValue } from './filters';

const TYPES = new Set(['pg', 'nb_docs', 'cx_filter', 'order_by', 'cx_author']);

/** Page, page size, order and author: filters that never show as chips. */
export class DiffPagination {
  getChipsToAdd(name: string, value: FilterValue): Filter[] {
    return TYPES.has(name) ? [{ value, type: name, monoSelection: true, visible: false }] : [];
  }
}

export default new DiffPagination();
