/*
 * Holds a collection of hashtags, shows it in a picker and works out from rights, configuration
 * and options what the user may do with it. If a save function is given, the picker only requests
 * a removal: remove() saves the shortened list first and changes the collection after that.
 * Without one, no such requests are listened for.
 */
import Hashtags from '@/corvex/collections/hashtags.coll';
import type { HashtagPickerProps } from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.controller';
import type HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';
import { saveInTurn } from '@/corvex/components/hashtag/save-in-turn';
import type Hashtag from '@/corvex/models/hashtag.model';
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import type { Id } from '@/lib/mvc';
import HashtagPickerField from './hashtag-picker-field.view';

interface HashtagListOptions extends Partial<
  Pick<
    HashtagPickerProps,
    'readonly' | 'specificHashtagKey' | 'dialogTitle' | 'multiple' | 'showIcon' | 'expandedSearch' | 'save'
  >
> {
  /** Edited in place. */
  hashtags?: Hashtags;
  /** The document is being contributed: a right of its own counts. */
  inContributePreview?: boolean;
  /** The user can't go on without one, so he may choose whatever his rights. */
  required?: boolean;
}

/** A field for hashtags, with what the user may do to them. Triggers "change" with the list. */
export default class HashtagListView extends HashtagPickerField<HashtagListOptions, Hashtags> {
  declare private hashtags: Hashtags;
  declare private save?: HashtagPickerProps['save'];

  initialize({ hashtags, save }: HashtagListOptions) {
    this.hashtags = hashtags ?? new Hashtags();
    // The picker and remove() share this one wrapped function, so the changes of both pass through
    // the same saveInTurn().
    if (save) this.save = saveInTurn(this.hashtags, save);
  }

  onRender() {
    // The base creates the picker here, so it can be fetched only afterwards.
    super.onRender();
    const { save } = this;
    const picker = this.getChildView('picker') as HashtagAutocomplete;
    if (save)
      this.listenTo(picker, 'request-remove', (hashtag: Hashtag) => this.remove(hashtag, save, picker));
  }

  getValue(): Hashtags {
    return this.hashtags;
  }

  /** The ids, for requests. */
  export(): Id[] {
    return this.hashtags.map((hashtag) => hashtag.id!);
  }

  protected pickerProps() {
    const { inContributePreview, readonly = false, specificHashtagKey, dialogTitle } = this.options;
    const { multiple = true, showIcon = true, required = false, expandedSearch = false } = this.options;
    const may = (right: 'view' | 'add' | 'delete') => checkUserRight(Consts.MODULE_HASHTAG, right);
    const managesTags = getConfig('rights.userFeatures.diff_manage_tags') === '1';
    // `required` opens viewing, adding and removing, but not the creation of new hashtags. In the
    // contribute preview, the setting for managing tags replaces the module's rights to add and
    // delete: a user who has it may remove hashtags there without the delete right. Outside the
    // preview, a specific key rules out new hashtags.
    return {
      canView: required || may(Consts.RIGHT_VIEW),
      canAdd: required || (inContributePreview ? managesTags : may(Consts.RIGHT_ADD)),
      canRemove: required || (inContributePreview ? managesTags : may(Consts.RIGHT_DELETE)),
      canCreateNew: inContributePreview ? may(Consts.RIGHT_ADD) : !specificHashtagKey,
      canSelectGroup: true,
      dialogTitle,
      expandedSearch,
      multiple,
      readonly,
      showIcon,
      specificHashtagKey,
      save: this.save,
      canRequestRemove: this.save !== undefined,
    };
  }

  /** A chip stays until the server has taken it away. */
  private remove(
    hashtag: Hashtag,
    save: NonNullable<HashtagPickerProps['save']>,
    { controller }: HashtagAutocomplete,
  ): void {
    const end = () => controller.endRequestedRemovals([hashtag]);
    // reject() builds a new list and leaves the collection alone. To remove b from a, b and c, a
    // and c are saved while b is still held. If saving fails, only the pending removal ends and b
    // stays.
    save(this.hashtags.reject((item) => item === hashtag)).then(() => {
      end();
      this.hashtags.remove(hashtag);
    }, end);
  }
}
