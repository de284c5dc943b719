import { Consts } from '@/consts';
import entityStore from '@/corvex/stores/entity.store';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { ventChannel } from '@/message-channels';
import RemoteDropDown, { type DropDownPlace } from './remote-drop-down';

export interface RelationTypeItem {
  _key: string;
  label: string;
  fromType: string;
  toType: string;
  prefix: string;
  suffix: string;
  /** Which of the two entities the label is said of. */
  relationType: 'isOf' | 'hasFor' | 'both';
}

type InitialType = Partial<Pick<RelationTypeItem, 'label' | 'relationType'>>;

export interface RelationDropDownOptions extends DropDownPlace {
  fromEntityType(): string | undefined;
  toEntityType(): string | undefined;
  myLabel(): string | undefined;
  /** The type to begin with. */
  myInitValue?(): InitialType | undefined;
  /** Offers to add a type. */
  canAddOption?: boolean;
}

const SHORTEST = 2;
const REQUIRED = [
  'elementSelector',
  'form',
  'elementEditor',
  'fromEntityType',
  'toEntityType',
  'myLabel',
] as const;

const wordingOf = ({ prefix, label, suffix }: RelationTypeItem) =>
  [prefix, label, suffix].filter(Boolean).join(' ');

/** A type that is said of the other entity, and has no words that would turn it round, reads from that one. */
export const readsBackwards = (
  type?: Partial<Pick<RelationTypeItem, 'relationType' | 'prefix' | 'suffix'>>,
) => type?.relationType === 'hasFor' && !type.prefix && !type.suffix;

export function shouldHideRelationCreator(text: string, items: readonly Pick<RelationTypeItem, 'label'>[]) {
  const wanted = text.trim().toLowerCase();
  return wanted.length < SHORTEST || items.some(({ label }) => label.toLowerCase() === wanted);
}

/** Turns a field of a form into a drop-down of the relations that two types of entities can have. */
export default class RelationsListHelper {
  relationDropDown?: RemoteDropDown<RelationTypeItem>;
  private options?: RelationDropDownOptions;

  renderRelationDropDown(options: Partial<RelationDropDownOptions>): void {
    if (REQUIRED.some((name) => !options[name])) return;
    this.options = options as RelationDropDownOptions;
    const canAdd = options.canAddOption && checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_ADMIN);
    this.relationDropDown = new RemoteDropDown<RelationTypeItem>({
      ...this.options,
      find: ({ text, key }) => this.find(text, key),
      textOf: wordingOf,
      rowOf: (type) =>
        html`<span class="EntityRelationItem" data-backwards="${String(readsBackwards(type))}"
          >${wordingOf(type)}</span
        >`,
      nothing: t('main:common.grid.no-result'),
      opensOnFocus: true,
      footer: (text, found) =>
        canAdd && !shouldHideRelationCreator(text, found) ? this.createFooter(text.trim()) : undefined,
      point: (row) => {
        const { innerHTML: value, dataset } = row.querySelector<HTMLElement>('.EntityRelationItem')!;
        const isBackwards = dataset.backwards === 'true';
        ventChannel.trigger(Events.ENTITY_HELPER_SELECTED_RELATION_HOVER, { value, isBackwards });
      },
      change: () => this.reportChange(),
    });
  }

  getCurrentElement(): RelationTypeItem | undefined {
    return this.relationDropDown?.dataItem();
  }

  async setValue(value: string): Promise<void> {
    await this.relationDropDown?.setValue(value);
  }

  /** Enabled, it begins with the first choice that it was given, once. */
  async setEnabled(isEnabled: boolean): Promise<void> {
    const dropDown = this.relationDropDown;
    dropDown?.enable(isEnabled);
    dropDown?.select(undefined);
    const initial = isEnabled && this.options?.myInitValue?.();
    if (!dropDown || !initial || !initial.label) return;
    this.options!.myInitValue = undefined;
    const items = await this.find();
    const isInitial = (item: RelationTypeItem) =>
      item.label === initial.label && item.relationType === initial.relationType;
    dropDown.select(items.find(isInitial));
  }

  /** Takes a type that was just created, and chooses it. */
  addToDataSource(item: RelationTypeItem): void {
    this.relationDropDown!.select(item);
    this.relationDropDown!.close();
    this.reportChange();
  }

  private reportChange(): void {
    ventChannel.trigger(Events.ENTITY_HELPER_SELECTED_RELATION_CHANGED, {
      relationDropDown: this.relationDropDown!,
    });
  }

  private async find(text = '', key?: string): Promise<RelationTypeItem[]> {
    const { fromEntityType, toEntityType, myLabel } = this.options!;
    const filters = { fromType: fromEntityType(), toType: toEntityType(), label: myLabel() };
    const wanted = Object.entries(filters).filter((entry): entry is [string, string] => Boolean(entry[1]));
    // Without any, the platform would answer every type.
    const query = key || wanted.length === 0 ? { id: key ?? '-1' } : Object.fromEntries(wanted);
    const path = `/entity-link-types/List?${new URLSearchParams(query).toString()}`;
    const items = await entityStore.direct<RelationTypeItem[]>({}, 'GET', path);
    const current = this.relationDropDown?.text();
    // What is chosen already is no search for something else.
    return text && text !== current
      ? items.filter(({ label }) => label.toLowerCase().includes(text.toLowerCase()))
      : items;
  }

  private createFooter(label: string): HTMLElement {
    const footer = document.createElement('li');
    footer.className = 'entity-creator';
    footer.role = 'presentation';
    const button = footer.appendChild(document.createElement('button'));
    Object.assign(button, { type: 'button', className: 'btn btn-primary' });
    button.innerHTML = html`${t('main:common.add')} <b>${label}</b>`.text;
    button.addEventListener('click', () => {
      this.relationDropDown!.close();
      ventChannel.trigger(Events.ENTITY_ADD_RELATION, { label });
    });
    return footer;
  }
}

declare module '@/events' {
  interface EventPayloads {
    [Events.ENTITY_HELPER_SELECTED_RELATION_CHANGED](context: { relationDropDown: { text(): string } }): void;
    /** The pointer is over a type of relations; `value` is its markup. */
    [Events.ENTITY_HELPER_SELECTED_RELATION_HOVER](item: { value: string; isBackwards: boolean }): void;
    /** The user wants a type of relations that there isn't. */
    [Events.ENTITY_ADD_RELATION](wanted: { label: string }): void;
  }
}
