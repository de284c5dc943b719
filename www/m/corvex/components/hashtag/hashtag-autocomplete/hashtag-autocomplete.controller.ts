import '@/corvex/stores/hashtag.store';
import App from '@/app';
import { Consts } from '@/consts';
import Hashtags from '@/corvex/collections/hashtags.coll';
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import type Hashtag from '@/corvex/models/hashtag.model';
import type { StorePromise } from '@/corvex/stores/store';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { hashtagValueOf, validateHashtagValue } from '@/lib/helpers/helpers-string';
import { t } from '@/lib/i18n';
import { Collection, MnObject, type Id } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { notePlace } from '@/ui/core/refusals';
import { tellSignedOut } from '@/lib/quietly';
import { ask, reasonOf } from '@/lib/server';

/** Hashtags, or the text of a query for them. */
export type HashtagValue = Collection<Hashtag> | string;

export interface HashtagPickerProps {
  canView: boolean;
  canAdd: boolean;
  canRemove: boolean;
  /** Offers to create what isn't found, to those who may. */
  canCreateNew: boolean;
  /** Groups can be taken as a whole. */
  canSelectGroup: boolean;
  readonly: boolean;
  /** Without it, each choice replaces the one before. */
  multiple: boolean;
  /** The owner opens the popup itself. */
  noField: boolean;
  /** The search stands below the field, and changes count at once. */
  expandedSearch: boolean;
  dataType: 'collection' | 'advanced_query';
  /** The popup is a window that can be moved, and that follows the user from document to document. */
  floatingWindow: boolean;
  value?: HashtagValue;
  /** The family of hashtags that an application asks for by a field of its own. */
  specificHashtagKey?: string;
  dialogTitle?: string;
  showIcon: boolean;
  /** The owner takes a chip away, once that is saved. */
  canRequestRemove: boolean;
  /** Saves what was chosen in the popup, which stays open until that is done. */
  save?(chosen: readonly Hashtag[]): PromiseLike<unknown>;
  /**
   * The ids of the documents that are edited together, with commas between them. Without a value, the picker begins
   * with what all of them carry.
   */
  f_doc?: string;
}

/**
 * What a hashtag picker holds and does. Changes are temporary until they are validated.
 *
 * Triggers "input" with a changed value and "validation-success" with every validated one, "request-remove" with a
 * hashtag, and for its own views what is under way.
 */
export default class HashtagAutocompleteController extends MnObject<HashtagPickerProps> {
  declare readonly canCreateNew: boolean;
  declare private value: HashtagValue;
  declare private tempValue: HashtagValue;
  declare private filterText: string;
  /** The filter text, until a hashtag is picked by it: so far, the user may mean it as one. */
  declare private typed: string;
  declare private group?: HashtagGroup;
  /** The answers to all searches but the last one are out of date. */
  declare private lastSearch: number;
  declare private requestedRemovals: Hashtag[];
  declare private onSomeDocs: Hashtag[];
  /** How often the popup was opened: each time, the choice begins anew. */
  declare private openings: number;
  /** What is said of a query that was refused, until the next one. */
  declare private refusal?: { dismiss(): void };

  initialize({ canCreateNew, dataType, expandedSearch, value }: HashtagPickerProps) {
    const isQuery = dataType === 'advanced_query';
    const given = value ?? (isQuery ? '' : new Hashtags());
    Object.assign(this, {
      canCreateNew: canCreateNew && checkUserRight(Consts.MODULE_HASHTAG, Consts.RIGHT_ADD),
      value: given,
      tempValue: typeof given === 'string' || expandedSearch ? given : new Collection<Hashtag>(given.models),
      filterText: '',
      typed: '',
      lastSearch: 0,
      openings: 0,
      requestedRemovals: [],
      onSomeDocs: [],
    });
    this.followCollections();
    if (!isQuery && this.getDocsCount() > 0) this.readDocuments(value === undefined);
  }

  // What the owner allows

  isMultiple(): boolean {
    return this.options.multiple;
  }

  isRemovable(): boolean {
    return this.options.canRemove;
  }

  isGroupSelectable(): boolean {
    const { canAdd, canSelectGroup, multiple } = this.options;
    return canSelectGroup && multiple && canAdd;
  }

  isTypeAHashtagQuery(): boolean {
    return this.options.dataType === 'advanced_query';
  }

  /** Where the search stands: below the field, at the field, or in a window of its own. */
  getFrame(): 'inline' | 'menu' | 'dialog' {
    if (this.options.expandedSearch) return 'inline';
    return App.isMobileSize() || this.options.floatingWindow ? 'dialog' : 'menu';
  }

  /** The number of documents that are edited together. */
  getDocsCount(): number {
    return this.options.f_doc ? this.options.f_doc.split(',').length : 0;
  }

  /** What some of these documents carry, and is not chosen for all. */
  getForSomeDocs(): Hashtag[] {
    return this.onSomeDocs.filter((hashtag) => !this.isSelected(hashtag));
  }

  private readDocuments(choosesCommon: boolean): void {
    const count = this.getDocsCount();
    void mainChannel.request('store:hashtag:getCollection', {
      documentId: this.options.f_doc,
      all: true,
      // The page around the picker may have changed the documents.
      useCache: false,
      success: (hashtags) => {
        if (this.isDestroyed()) return;
        const isCommon = (hashtag: Hashtag) => hashtag.get('docCount') === count;
        if (choosesCommon) (this.value as Collection<Hashtag>).add(hashtags.filter(isCommon));
        this.onSomeDocs = hashtags.reject(isCommon);
        this.trigger('input-temp', this.tempValue);
      },
    });
  }

  // The popup

  showPopup(): void {
    const { expandedSearch, readonly } = this.options;
    if (readonly || expandedSearch) return;
    this.openings += 1;
    this.setTempValue(this.value);
    this.clearFilterGroup();
    this.trigger('request-show-popup');
  }

  hidePopup(): void {
    this.trigger('request-hide-popup');
  }

  // The value

  getValue(): HashtagValue {
    return this.value;
  }

  getTempValue(): HashtagValue {
    return this.tempValue;
  }

  setTempValue(value: HashtagValue): void {
    if (typeof value !== 'string') {
      if (value !== this.tempValue) (this.tempValue as Collection<Hashtag>).set(value.models, KEPT);
      return;
    }
    this.tempValue = value;
    this.trigger('input-temp', value);
  }

  isSelected(hashtag: Hashtag): boolean {
    return typeof this.tempValue !== 'string' && this.tempValue.includes(hashtag);
  }

  add(hashtag: Hashtag): void {
    const { canAdd, multiple } = this.options;
    if (!canAdd) return;
    // Whoever takes it again doesn't want it removed any more.
    this.requestedRemovals = this.requestedRemovals.filter((removed) => removed !== hashtag);
    if (typeof this.tempValue === 'string') this.trigger('add', hashtag);
    else if (multiple) this.tempValue.add(hashtag);
    else this.tempValue.set([hashtag], KEPT);
  }

  remove(hashtag: Hashtag): void {
    if (!this.options.canRemove) return;
    if (isNamed(hashtag, this.typed)) this.typed = '';
    if (typeof this.tempValue === 'string') this.trigger('remove', hashtag);
    else this.tempValue.remove(hashtag);
  }

  /** Leaves it to the owner to remove a hashtag. */
  requestRemove(hashtag: Hashtag): void {
    if (!this.options.canRemove || typeof this.value === 'string') return;
    if (this.requestedRemovals.includes(hashtag)) return;
    this.requestedRemovals.push(hashtag);
    this.trigger('request-remove', hashtag);
  }

  /** The owner has saved these removals, or couldn't: either way they are over. */
  endRequestedRemovals(ended: readonly Hashtag[]): void {
    this.requestedRemovals = this.requestedRemovals.filter((hashtag) => !ended.includes(hashtag));
    this.trigger('end-remove');
  }

  getRequestedHashtagsToRemove(): readonly Hashtag[] {
    return this.requestedRemovals;
  }

  /** The user picks a hashtag that is offered; a second time, he lets go of it. */
  select(hashtag: Hashtag): void {
    this.typed = '';
    if (this.isTypeAHashtagQuery()) this.trigger('select', hashtag);
    else if (this.isSelected(hashtag)) this.remove(hashtag);
    else this.add(hashtag);
  }

  /** Without `creates`, a text that is no hashtag yet is refused. */
  validate({ hide = false, creates = true } = {}): void {
    const { save } = this.options;
    if (this.isTypeAHashtagQuery()) this.checkHashtagQuery();
    // Without the popup, the text is an old one.
    else if (hide && this.typed) this.saveFirst(hide, this.takeTyped(creates));
    else if (save && !this.isUnchanged()) this.saveFirst(hide);
    else this.commit(hide);
  }

  private saveFirst(hide: boolean, taking?: Promise<void>): void {
    const { openings } = this;
    const save = () =>
      this.isUnchanged()
        ? undefined
        : this.options.save?.([...(this.tempValue as Collection<Hashtag>).models]);
    const saving = Promise.resolve(taking ? taking.then(save) : save());
    this.trigger('saving', saving);
    saving.then(
      () => {
        if (!this.isDestroyed() && openings === this.openings) this.commit(hide);
      },
      // Whoever saves has told of it.
      () => {},
    );
  }

  /** Whoever saves means the hashtag that he has typed, too. It fails, and says why, when that is none. */
  async takeTyped(creates = true): Promise<void> {
    const { typed: value, group, openings } = this;
    if (!value || !this.options.canAdd) return;
    const tell = notePlace();
    const answer = await mainChannel.request('store:hashtag:searchHashtagsAndGroups', {
      query: value,
      specificHashtagKey: this.options.specificHashtagKey,
    });
    const found = answer.get('collection').models.flatMap((match) => match.get('hashtags'));
    const known = found.find((hashtag) => isNamed(hashtag, value));
    // The beginning of a name may stand for one that is offered: only the user knows.
    const isNew = creates && found.length === 0;
    const hashtag = known ?? (isNew ? await this.createAndAdd({ value, group }) : undefined);
    if (!hashtag) {
      const open = this.canCreateNew ? 'uncreated-hashtag' : 'unknown-hashtag';
      // Who has gone on to another document would give it to that one.
      const advice = this.isDestroyed() ? 'left-hashtag' : open;
      const problem = t(`main:hashtags.hashtag-autocomplete.text.${advice}`, { name: value });
      tell(undefined, problem);
      throw new Error(problem);
    }
    if (openings !== this.openings) throw new Error('Another choice has begun');
    this.typed = '';
    this.add(hashtag);
  }

  /** Something was chosen or written in the popup, and not validated. */
  holdsInput(): boolean {
    return Boolean(this.typed && this.options.canAdd) || !this.isUnchanged();
  }

  /** What was picked is what was validated last. A text in the search doesn't count. */
  isUnchanged(): boolean {
    if (typeof this.tempValue === 'string') return this.tempValue === this.value;
    const [{ models }, value] = [this.tempValue, this.value] as [Collection<Hashtag>, Collection<Hashtag>];
    return models.length === value.length && models.every((hashtag, at) => hashtag === value.at(at));
  }

  /** Only the server knows which queries can be read. */
  private checkHashtagQuery(): void {
    const query = this.tempValue as string;
    this.refusal?.dismiss();
    if (query.length <= 1) {
      this.commit(true);
      return;
    }
    this.trigger('validation-request');
    const url = getQivRestUrl('/hashtags/query_check');
    ask<{ response?: string }>(url, { method: 'POST', data: { hashtagsQuery: query } }).then(
      ({ response }) => {
        if (this.isDestroyed()) return;
        // What was written meanwhile hasn't been checked.
        if (this.tempValue !== query) this.checkHashtagQuery();
        else if (response === 'ok') this.commit(true);
        else this.refuse(t('main:form.hashtagqueryerror', { query }));
      },
      () => {
        if (!this.isDestroyed()) this.refuse(t('main:hashtags.hashtag-autocomplete.text.check-error'));
      },
    );
  }

  private refuse(message: string): void {
    this.trigger('validation-error');
    this.refusal = SnackBarModule().error(message);
  }

  private commit(hide: boolean): void {
    const { value, tempValue } = this;
    if (typeof value === 'string') {
      this.value = tempValue;
      if (value !== tempValue) this.trigger('input', tempValue);
    } else {
      if (!this.isUnchanged()) {
        value.set([...(tempValue as Collection<Hashtag>).models], KEPT);
        this.trigger('input', value);
      }
    }
    this.trigger('validation-success', this.value);
    if (hide) this.hidePopup();
  }

  /** The temporary hashtags also follow what others do to the value. */
  private followCollections(): void {
    const { tempValue, value } = this;
    if (typeof value === 'string' || typeof tempValue === 'string') return;
    if (tempValue !== value) {
      this.listenTo(value, 'add', (hashtag: Hashtag) => tempValue.add(hashtag));
      this.listenTo(value, 'remove', (hashtag: Hashtag) => tempValue.remove(hashtag));
      this.listenTo(value, 'reset', () => tempValue.reset(value.models));
    }
    this.listenTo(tempValue, 'update reset', () =>
      this.trigger(this.options.expandedSearch ? 'input' : 'input-temp', tempValue),
    );
    this.listenTo(tempValue, 'add', () => this.trigger('add-temp'));
  }

  // The search

  getFilterValue(): string {
    return this.filterText;
  }

  filter(text: string): void {
    this.filterText = this.typed = hashtagValueOf(text);
  }

  /** Whether the filter text is a hashtag that the user may still mean. */
  isTyping(): boolean {
    return this.typed !== '';
  }

  clearFilter(): void {
    this.filterText = this.typed = '';
  }

  getFilterGroupValue(): HashtagGroup | undefined {
    return this.group;
  }

  filterGroup(group: HashtagGroup): void {
    this.group = group;
  }

  clearFilterGroup(): void {
    this.group = undefined;
  }

  /** Searches with the filters as they are. */
  fetchData(): void {
    const search = ++this.lastSearch;
    const isCurrent = () => search === this.lastSearch && !this.isDestroyed();
    this.trigger('pre-fetch-data');
    void mainChannel.request('store:hashtag:searchHashtagsAndGroups', {
      query: this.filterText,
      specificHashtagKey: this.options.specificHashtagKey,
      filterGroup: this.group?.id,
      success: (answer) => {
        if (!isCurrent()) return;
        this.trigger('fetch-data-success', answer.get('collection'));
        if (!this.canCreateNew || answer.get('hashtagAlreadyExists') !== false) return;
        this.trigger('create-available', { query: this.filterText, filterGroup: this.group });
      },
      error: () => {
        if (isCurrent()) this.trigger('fetch-data-error');
      },
    });
  }

  /** Takes all hashtags of a group. */
  selectGroup(group: HashtagGroup): void {
    if (!this.isMultiple()) return;
    this.typed = '';
    this.trigger('pre-select-group', group);
    void mainChannel.request('store:hashtag:searchHashtagsAndGroups', {
      filterGroup: group.id as Id,
      success: (answer) => {
        if (this.isDestroyed()) return;
        const found = answer.get('collection');
        this.trigger('select-group-success', found);
        for (const hashtag of found.at(0)?.get('hashtags') ?? []) this.add(hashtag);
      },
      error: () => this.trigger('select-group-error'),
    });
  }

  createAndAdd({ value, group }: { value: string; group?: HashtagGroup }): StorePromise<Hashtag> | undefined {
    if (!this.canCreateNew || !value) return undefined;
    this.trigger('pre-create-new', value);
    const tell = notePlace();
    return mainChannel.request('store:hashtag:create', {
      data: { group, value },
      collection: new Hashtags(),
      success: (hashtag) => {
        if (this.isDestroyed()) return;
        if (this.typed === value) this.typed = '';
        this.trigger('create-new-success', hashtag);
        this.add(hashtag);
      },
      error: (_object, response, event) => {
        event.preventDefault();
        // The platform may say no more than that the value is wrong.
        const reason = validateHashtagValue(value)
          ? reasonOf(response)
          : t('korvane:hashtags.addErrorMessage');
        const message = t('main:hashtags.hashtag-autocomplete.text.create-hashtag-error', {
          hashtag_name: value,
        });
        if (!tellSignedOut(response)) tell(undefined, reason ? `${message}\n${reason}` : message);
        this.trigger('create-new-error', value);
      },
    });
  }
}

const isNamed = (hashtag: Hashtag, name: string) => hashtag.get('value').toLowerCase() === name.toLowerCase();

/** The hashtags themselves stay as they are. */
const KEPT = { merge: false };
