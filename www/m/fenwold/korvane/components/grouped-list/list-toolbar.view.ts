import GridSearchView from '@/corvex/components/grid-generic/grid-search.view';
import { html, type Html } from '@/lib/html';
import { View } from '@/lib/mvc';

interface ButtonLook {
  id?: string;
  label: string;
  icon?: string;
  className?: string;
}

export interface Command extends ButtonLook {
  id: string;
  isAllowed: boolean;
  run(): void;
}

export interface ListToolbarOptions {
  commands: readonly Command[];
  /** Searches after such a pause in typing; else Enter does. */
  searchWait?: number;
}

export const flatButton = ({ id, label, icon, className }: ButtonLook): Html =>
  html`<button type="button" class="btn btn-flat btn-primary ${className}" ${id && html`id="${id}"`}>
    ${icon && html`<i class="icon icon-${icon}" aria-hidden="true"></i>`}${label}
  </button>`;

/** The commands of a list and its search field. Triggers "search" with the text. */
export default class ListToolbar<O extends object = object> extends View<O & ListToolbarOptions> {
  declare private search: GridSearchView;

  className() {
    return 'tableToolbar grouped-list__toolbar';
  }

  regions() {
    return { search: '.js-search' };
  }

  events() {
    return { 'click button[id]': 'onClickCommand' };
  }

  template() {
    return html`${this.options.commands.filter(({ isAllowed }) => isAllowed).map(flatButton)}
      <div class="grouped-list__search js-search"></div>`;
  }

  onRender() {
    this.search = new GridSearchView({
      wait: this.options.searchWait,
      search: (text) => this.trigger('search', text),
    });
    this.showChildView('search', this.search);
  }

  onClickCommand({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    this.options.commands.find(({ id }) => id === currentTarget.id)?.run();
  }

  /** Shows the text for which the rows were searched. */
  refreshFilterBar(searched = ''): void {
    this.search.showSearched(searched);
  }

  /** Shows or hides what carries a class. */
  toggleMarked(mark: string, isShown: boolean): void {
    this.$(`.${mark}`).prop('hidden', !isShown);
  }
}
