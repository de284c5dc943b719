import { Events } from '@/events';
import { diffChannel, ventChannel } from '@/message-channels';
// It has to listen before this registers.
import './diff.controller';
import BackToSearchView from './diff.query.back-to-search.view';
import { valuesOf, type Filter, type FilterValue, type StoredFilters } from './filters';

const inPage = <E extends HTMLElement>(selector: string) => window.Qiv?.all<E>(selector) ?? [];

function showSearchForm(isShown: boolean): void {
  for (const part of inPage('.newsearch, #dateExpiration')) part.hidden = !isShown;
  for (const back of inPage('.js-back-to-search')) back.hidden = isShown;
}

/** The words and hashtags of the search, and the classic form that they are typed into. */
export class DiffQuery {
  private backToSearch?: BackToSearchView;

  constructor() {
    diffChannel.trigger('controller:registerQuery', this);
    ventChannel.on(Events.BASKET_OPEN, () => this.onBasketOpen());
    ventChannel.on(Events.BASKET_CLOSE, () => this.onBasketClose());
  }

  getValue(): string {
    const [box] = inPage<HTMLInputElement>('.js-diff-input-search');
    return (box?.value || box?.getAttribute('value') || '').trim();
  }

  /** What the user has typed and not searched for yet. The box is free for the next words then. */
  takeTyped(): string {
    const [box] = inPage<HTMLInputElement>('.js-diff-input-search');
    if (!box || box.value === box.defaultValue) return '';
    const text = box.value.trim();
    box.value = box.defaultValue;
    return text;
  }

  /** What he wrote for a search that he has put off. */
  putBack(text: string): void {
    const [box] = inPage<HTMLInputElement>('.js-diff-input-search');
    if (box) box.value = text;
  }

  getChipsValuesFromPref({ query, hashtagQuery }: StoredFilters): Filter[] {
    const chip = (type: string, value: FilterValue) => ({ label: String(value), value, type, visible: true });
    return [
      ...valuesOf(query).map((text) => chip('query', text)),
      ...valuesOf(hashtagQuery).map((text) => ({ ...chip('hashtagQuery', text), monoSelection: true })),
    ];
  }

  getSearchQueryValue(queryValues: FilterValue[], hashtagValues: FilterValue[]): string {
    const words = queryValues.join(' ').trim();
    const hashtags = hashtagValues.join(' OR ').trim();
    return hashtags ? `${words && `(${words}) `},${hashtags}` : words;
  }

  onBasketOpen(): void {
    const [form] = inPage('.searchform');
    if (form && inPage('.js-back-to-search').length === 0) {
      // That of a former pane, unless another context still shows it.
      if (!this.backToSearch?.el.isConnected) this.backToSearch?.destroy();
      this.backToSearch = new BackToSearchView();
      form.prepend(this.backToSearch.render().el);
    }
    showSearchForm(false);
  }

  onBasketClose(): void {
    showSearchForm(true);
  }
}

export default new DiffQuery();
