/*
 * Searches for people by category, area and country, and shows them in a paged list below the
 * three selectors. The configuration supplies the choices and the selected ids. A change of a
 * selector copies the values of the three into `selected` and builds a new paginator from them,
 * without drawing the header again.
 */
import { addPhoto } from '@classic/document/conversation/photo';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { Paginator } from '@classic/widget/paginator';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import type { WidgetConfig } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';
import { filterSelector, helpIcon, valueIn } from './fields';

/**
 * These names are at once the ids of the selectors, the keys of `selected`, the fields of the
 * request and a part of the label keys. A further name also needs its choices and a call in
 * buildHeader.
 */
const FILTERS = ['category', 'area', 'country'] as const;

type Filter = (typeof FILTERS)[number];
type Choices = Record<string, string>;
type Saved = Partial<Record<Filter, Id> & Record<'categories' | 'areas' | 'countries', Choices>>;

/** All of it is text. */
interface Person {
  name: string;
  email: string;
  avatar: string;
  /** What he does, and where. */
  description: string;
}

/** Finds the colleagues who know about a category, a business area or a country. */
export class UserSearch extends qivSpaceWidget {
  selected: Record<Filter, Id> = { category: 0, area: 0, country: 0 };
  categories: Choices = {};
  areas: Choices = {};
  countries: Choices = {};
  readonly filters_node = createNode(html`<div class="km_filters clearfix"></div>`);
  readonly list_node = createNode(html`<div class="experts"></div>`);
  paginator?: Paginator<Person>;

  applyConfig(config: WidgetConfig<Saved>): void {
    super.applyConfig(config);
    // Taking the lists of choices out leaves the selected ids in `saved`. A missing list becomes
    // empty, whereas a missing id keeps the selection there was.
    const { categories = {}, areas = {}, countries = {}, ...saved } = config.configuration ?? {};
    Object.assign(this, { categories, areas, countries });
    for (const name of FILTERS) this.selected[name] = saved[name] ?? this.selected[name];
  }

  renderContent(): void {
    if (!this.contentNode) return;
    showFragment(this.contentNode, this.filters_node);
    this.buildHeader();
    this.renderBody();
  }

  buildHeader(): void {
    this.filters_node.replaceChildren(
      this.drawFilter('category', this.categories),
      this.drawFilter('area', this.areas),
      this.drawFilter('country', this.countries),
      helpIcon(T('conso_myspace_user_search_help')),
    );
  }

  drawFilter(id: Filter, options: Choices): HTMLElement {
    const [label, selected] = [htmlLabel(`conso_${id}_filter`), this.selected[id]];
    return filterSelector({ id, label, options, selected, onchange: () => this.onFilterChange() });
  }

  onFilterChange(): void {
    // A selector that yields no value counts as 0, which isFiltered takes for no choice.
    for (const name of FILTERS) this.selected[name] = valueIn(this.filters_node, name) ?? 0;
    this.renderBody();
  }

  renderBody(): void {
    // Appending a node that is already in the page moves it, so repeated calls leave one list,
    // after the filters.
    this.contentNode?.append(this.list_node);
    // The ids are copied into the request data here, so a new selection takes a new paginator.
    this.paginator = new Paginator({
      data: { mod: 'conso', action: 'user_search', ...this.selected },
      perPage: 5,
      ...(this.isFiltered() && { emptyLabel: T('conso_nobody_matches') }),
      drawItem: (person: Person) => this.drawUserLine(person),
    });
    this.paginator.setNode(this.list_node);
    void this.paginator.draw();
  }

  private isFiltered(): boolean {
    // Ids may come as strings, hence the conversion: '0' is no filter, '3' is one. The message
    // that nobody matches depends on this.
    return FILTERS.some((name) => Number(this.selected[name]) !== 0);
  }

  drawUserLine({ name, email, avatar, description }: Person): HTMLElement {
    return createNode(
      html`<div class="conso-entry expert">
        ${addPhoto(avatar)}
        <div>
          ${email ? html`<a href="mailto:${email}">${name}</a>` : name}
          <div class="info">${description}</div>
        </div>
      </div>`,
    );
  }
}
