import { t } from '@/lib/i18n';
import { readStoredFilters, valuesOf, type Filter, type FilterValue, type StoredFilters } from './filters';

const ALL_STATUSES = 'all';
const ALL_TYPES = '0';

const codesIn = (entry: StoredFilters[string]) =>
  valuesOf(entry)
    .flatMap((value) => String(value).split(','))
    .filter((code) => code && code !== ALL_STATUSES);

const joined = (codes: string[]) => codes.join(',') || ALL_STATUSES;

/** The statuses and the type of documents that the list is narrowed to. Without a choice of its own, each reads the stored one. */
export class DiffStatus {
  getDocTypeFilter(choice = readStoredFilters().docType): Filter[] {
    const value = this.getDocTypeValue({ docType: choice });
    const label = t(`korvane:diff-search.doc-types.${value}`, { defaultValue: value });
    return [{ type: 'docType', value, label, monoSelection: true, visible: value !== ALL_TYPES }];
  }

  /** One chip for each status; to be stored, they are one value. */
  getStatusFilter(choice?: StoredFilters[string], toStore = false): Filter[] {
    const codes = codesIn(choice ?? readStoredFilters().status);
    if (toStore) return [{ type: 'status', value: joined(codes), monoSelection: true, visible: false }];
    const labelOf = (code: string) => t(`diff:diff_${code}`, { defaultValue: code });
    return codes.map((value) => ({ type: 'status', value, label: labelOf(value), visible: true }));
  }

  removeDocType(_value: FilterValue): void {
    if (window.DocumentView) window.DocumentView.dropDownFilterDocType = ALL_TYPES;
  }

  /** The menu offers again what the list is narrowed to. */
  showStored(): void {
    if (!window.DocumentView) return;
    const stored = readStoredFilters();
    const statuses = this.getStatusValue(stored).split(',');
    window.DocumentView.dropDownFilterDocType = this.getDocTypeValue(stored);
    window.DocumentView.dropDownFilterStatus = Object.fromEntries(statuses.map((code) => [code, true]));
  }

  /** Answers the statuses that remain. */
  removeStatus(value: FilterValue): string {
    const codes = codesIn(readStoredFilters().status).filter((code) => code !== value);
    if (window.DocumentView)
      Object.assign(window.DocumentView.dropDownFilterStatus, { [value]: false, all: codes.length === 0 });
    return joined(codes);
  }

  getStatusValue({ status }: StoredFilters): string {
    return joined(codesIn(status));
  }

  getDocTypeValue({ docType }: StoredFilters): string {
    return String(valuesOf(docType)[0] ?? ALL_TYPES);
  }

  getChipsValues({ status, docType }: StoredFilters): Filter[] {
    const types = this.getDocTypeFilter(docType ?? ALL_TYPES).filter(({ visible }) => visible);
    return [...this.getStatusFilter(status ?? ALL_STATUSES), ...types];
  }
}

export default new DiffStatus();
