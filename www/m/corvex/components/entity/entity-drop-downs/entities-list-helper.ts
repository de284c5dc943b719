/*
 * Runs a drop-down that searches entities on the server and can create one from the text that was
 * typed. renderEntityDropDown sets it up, and find turns the server's items into rows. When no
 * result bears the typed name, a footer offers a chip per entity type, and pressing one runs
 * create, which saves the entity and selects it. Changes by the user, by setValue and by a
 * creation all pass through reportChange, which tells the channel and then the owner's callback.
 */
import { Consts } from '@/consts';
import EntityChipSet from '@/corvex/components/entity/entity-chip/entity-chip-set.view';
import Entity, { type EntityType } from '@/corvex/models/entity.model';
import entityStore from '@/corvex/stores/entity.store';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { foldText } from '@/lib/helpers/helpers-string';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection } from '@/lib/mvc';
import { getCropPathFromImage, getDefaultEntityTypeAvatarUrl } from '@/lib/helpers-urls';
import { ventChannel } from '@/message-channels';
import MDCChip, { type ChipDetail } from '@/ui/mdc-chips/mdc-chip.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import RemoteDropDown, { type DropDownPlace } from './remote-drop-down';

export interface EntityItem {
  _key: string;
  title: string;
  alias: string[];
  entityType: EntityType;
  avatar: string;
  /** The name of its type. */
  type: string;
}

export interface EntityDropDownOptions extends DropDownPlace {
  onChangeCallback?(value: string): void;
  /** Offers to create what isn't found. */
  showCreateEntityForm?: boolean;
}

/**
 * Shared by the search and the offer to create, so that a text too short to search for can't be
 * created either.
 */
const SHORTEST = 2;
const nameOfType = (type: string) => t(`main:entity.entity-types.${type}`);

/**
 * Hides the offer for a text under two characters or one that equals a title or alias. With
 * "Novalis" in the list, "Novalis " hides it, as the space is trimmed, while "Nova" doesn't, since
 * a part of a name is no match.
 */
export function shouldHideEntityCreator(text: string, items: readonly Pick<EntityItem, 'title' | 'alias'>[]) {
  const wanted = foldText(text.trim());
  return (
    wanted.length < SHORTEST ||
    items.some(({ title, alias }) => [title, ...alias].some((name) => foldText(name) === wanted))
  );
}

/** Turns a field of a form into a drop-down of entities; one that is missing can be created there. */
export default class EntitiesListHelper {
  entityDropDown?: RemoteDropDown<EntityItem>;
  private options?: EntityDropDownOptions;

  renderEntityDropDown(options: Partial<EntityDropDownOptions>): void {
    const { form, elementEditor, elementSelector, showCreateEntityForm } = options;
    // If one of the three is missing nothing is set up, and getCurrentElement goes on returning
    // what it did before, undefined at first.
    if (!form || !elementEditor || !elementSelector) return;
    this.options = options as EntityDropDownOptions;
    // Creating needs the admin right and is on unless the option is false.
    const canCreate =
      showCreateEntityForm !== false && checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_ADMIN);
    // The options are spread first, so the functions given below win over any of the same name.
    this.entityDropDown = new RemoteDropDown<EntityItem>({
      ...this.options,
      find: ({ text, key }) => this.find(text, key),
      textOf: ({ title }) => title,
      rowOf: ({ title, avatar, type }) =>
        html`<img class="entity-item__picture" src="${safeUrl(avatar)}" alt="" />
          <span class="entity-item__title">${title}</span> <small>${type}</small>`,
      nothing: t('main:common.grid.no-result'),
      // Judged anew from the text and the results that are passed in. Undefined means no footer.
      footer: (text, found) =>
        canCreate && !shouldHideEntityCreator(text, found) ? this.createFooter(text.trim()) : undefined,
      change: () => this.reportChange(),
    });
  }

  getCurrentElement(): EntityItem | undefined {
    return this.entityDropDown?.dataItem();
  }

  async setValue(value: string): Promise<void> {
    await this.entityDropDown?.setValue(value);
    this.reportChange();
  }

  private reportChange(): void {
    ventChannel.trigger(Events.ENTITY_HELPER_SELECTED_ENTITY_CHANGED);
    // Before a drop-down is set up there are no options either. The optional call then skips its
    // argument, so the missing drop-down is never read.
    this.options?.onChangeCallback?.(this.entityDropDown!.value());
  }

  private async find(text?: string, key?: string): Promise<EntityItem[]> {
    // A key is looked up whatever its length. Without one, a missing text counts as length 0 and
    // returns here, which is why the text can be relied on below.
    if (!key && (text?.length ?? 0) < SHORTEST) return [];
    // Encoded so that special characters stay within the value: "R&D" is sent as q=R%26D.
    const query = key ? `id=${encodeURIComponent(key)}` : `q=${encodeURIComponent(text!)}`;
    const items = await entityStore.direct<Omit<EntityItem, 'type'>[]>({}, 'GET', `/entities/List?${query}`);
    // The server sends no type name, so it is added here, and an item without a picture of its own
    // gets that of its type.
    return items.map((item) => ({
      ...item,
      avatar: getCropPathFromImage(item.avatar) || getDefaultEntityTypeAvatarUrl(item.entityType),
      type: nameOfType(item.entityType),
    }));
  }

  /** Below the list: what was typed, as an entity of one of the types. */
  private createFooter(title: string): HTMLElement {
    const footer = document.createElement('li');
    footer.className = 'entity-creator';
    footer.role = 'presentation';
    footer.innerHTML = html`${t('main:entity.wizard.common.form.createElementAs.firstPart')}
      <b class="currentEntry text-primary">${title}</b>`.text;
    // The chips need models, so each type is dressed up as an entity titled with its name. These
    // have no id, which also keeps the chip from opening a popup for them.
    const types = Consts.ENTITY_TYPES.map(
      (entityType) => new Entity({ title: nameOfType(entityType), entityType } as Entity['attributes']),
    );
    const chips = new EntityChipSet({ collection: new Collection(types) }).render();
    chips.el.addEventListener(MDCChip.strings.INTERACTION_EVENT, (event) => {
      // The event carries the pressed chip's view, whose model tells which type was meant.
      const { view } = (event as CustomEvent<ChipDetail>).detail;
      this.create(title, (view.model as Entity).get('entityType') as EntityType);
    });
    footer.append(chips.el);
    return footer;
  }

  private create(title: string, entityType: EntityType): void {
    const { form } = this.options!;
    const dropDown = this.entityDropDown!;
    const model = new Entity({ title, entityType } as Entity['attributes']);
    dropDown.close();
    ventChannel.trigger(Events.SHOW_LOADER);
    // Holds the pending request for the drop-down until it ends, whether it succeeds or fails.
    dropDown.creating = entityStore
      .create({
        model,
        properties: { title: true, entityType: true },
        // Only the answer that such an entity exists is dealt with here: the default handling is
        // stopped and the form gets the model that was refused. Other errors keep their default
        // handling.
        error: (_model, response, event) => {
          if (response.responseJSON?.title !== 'existingEntity') return;
          event.preventDefault();
          form.trigger('existingEntity', { model });
        },
      })
      .always(() => {
        // Registered before the done handler, so the request is cleared and the loader hidden by
        // the time the new item is selected.
        dropDown.creating = undefined;
        ventChannel.trigger(Events.HIDE_LOADER);
      })
      .done((entity) => {
        form.trigger(Events.VIEW_SUCCESS);
        SnackBarModule().success(t('main:entity.wizard.Relation.quickSave', { title }));
        // Built by hand in the shape that find returns, with the id as a string, because the new
        // entity hasn't come through a search.
        dropDown.select({
          _key: String(entity.id),
          title,
          alias: [],
          entityType,
          avatar: entity.get('avatar') || getDefaultEntityTypeAvatarUrl(entityType),
          type: nameOfType(entityType),
        });
        // Must follow the selection, since the callback is given the drop-down's current value.
        this.reportChange();
        form.trigger('success', { type: 'creation', data: entity });
      });
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Another entity is chosen in a drop-down, or none any more. */
    [Events.ENTITY_HELPER_SELECTED_ENTITY_CHANGED](): void;
  }
}
