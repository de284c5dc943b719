import '@/corvex/stores/user.store';
import { QUIETLY } from '@/lib/quietly';
import type User from '@/corvex/models/user.model';
import { getWordAt } from '@/lib/helpers/helpers-text';
import { displayAvatar } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import { offerPlace } from '@/ui/core/refusals';
import { nearestControl, opensKeyboard, returnFocusTo } from '@/ui/core/returning-focus';
import Suggestions from '@/ui/core/suggestions';
import { mentionToken, readMentions, showMentions } from '@/corvex/components/comments/mentions';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';

/** More names would cover the page; another letter narrows them. */
const MOST_SUGGESTED = 8;

interface CommentWriteOptions {
  /** The title of what is commented on, which may be out of sight by the time it matters. */
  about: string;
  /** The text of a comment that is changed. */
  value?: string;
  placeholder: string;
  submitLabel?: string;
  /** Who writes. */
  user?: User;
  /** Sends the text, which stays until that is done. */
  submit(text: string): PromiseLike<unknown>;
  onCancel?(): void;
}

const MAX_CHARACTERS = 5000;
const LIST_KEYS = ['ArrowUp', 'ArrowDown', 'Enter', 'Tab'];

/** Where comments are written. "@" and the beginning of a name offer the users to mention. */
export default class CommentWrite extends View<CommentWriteOptions> {
  declare private suggestions?: Suggestions<User>;
  /** Stands for the word at the cursor, since suggestions are made for inputs. */
  declare private word: HTMLInputElement;
  /** Where that word is. */
  declare private place?: Range;
  declare private guard: InputGuard;

  className() {
    return 'comment-write';
  }

  initialize() {
    const isChanged = () => this.isRendered() && this.read() !== (this.options.value ?? '').trim();
    this.guard = this.own(new InputGuard(this.el, isChanged, () => this.options.about));
    this.own(offerPlace({ element: this.el, refuse: (reason) => this.refuse(reason) }));
  }

  events() {
    return {
      'input .js-text': 'onType',
      'keydown .js-text': 'onKeyDown',
      'keyup .js-text': 'onKeyUp',
      'click .js-text': () => this.searchMention(),
      'paste .js-text': 'onPaste',
      'click .js-publish': () => this.publish(),
      'click .js-cancel': 'onCancel',
    };
  }

  template() {
    const { placeholder, submitLabel, user } = this.options;
    return html`${user && displayAvatar(user.get('name'), user.get('avatar'))}
      <div class="comment-write__main">
        <div
          class="form-control comment-write__text js-text"
          contenteditable="true"
          role="textbox"
          aria-multiline="true"
          aria-label="${placeholder}"
          data-placeholder="${placeholder}"
        ></div>
        <input class="hidden js-word" tabindex="-1" aria-hidden="true" />
        ${waitingBar({ class: 'comment-write__busy' })}
        <div class="dialog-problem" role="alert" hidden></div>
        <div class="comment-write__actions">
          <span class="comment-write__help">${t('main:comments.input-help')}</span>
          <span class="comment-write__count js-count"></span>
          <button type="button" class="btn btn-secondary js-cancel">
            ${t('main:comments.reply-cancel')}
          </button>
          <button type="button" class="btn btn-raised btn-primary js-publish">
            ${submitLabel ?? t('main:comments.reply-publish')}
          </button>
        </div>
      </div>`;
  }

  onRender() {
    this.word = this.el.querySelector('.js-word')!;
    this.text().append(...fragment(this.options.value ?? ''));
    this.onInput();
  }

  onAttach() {
    this.suggestions ??= new Suggestions<User>(this.word, {
      anchor: this.text(),
      search: async (query) => {
        if (!query) return undefined;
        // A message would take what is written next.
        const { models } = await mainChannel.request('store:user:getCollection', { query, ...QUIETLY });
        return models.slice(0, MOST_SUGGESTED);
      },
      failed: t('main:entity.search-failed'),
      labelOf: (user) => user.get('presentationName'),
      pick: (user) => this.insertMention(user),
      takesFirst: true,
    });
  }

  onBeforeDestroy() {
    this.suggestions?.destroy();
  }

  onInput() {
    // The text itself tells whether there is something to lose.
    this.guard.noteSave();
    const { length } = this.read();
    const count = this.el.querySelector('.js-count')!;
    count.textContent = `${length} / ${MAX_CHARACTERS}`;
    count.classList.toggle('text-negative', length > MAX_CHARACTERS);
    const isValid = length > 0 && length <= MAX_CHARACTERS;
    this.el.querySelector<HTMLButtonElement>('.js-publish')!.disabled = !isValid;
    this.el.classList.toggle('comment-write--filled', length > 0 || this.options.onCancel !== undefined);
    // What is left of an emptied text would hide the hint.
    if (!length && !this.text().textContent) this.text().replaceChildren();
  }

  /** A phone's suggestions and dictated words come without a key. */
  onType() {
    this.onInput();
    this.searchMention();
  }

  onKeyDown(event: JQuery.KeyDownEvent) {
    const { key, shiftKey } = event;
    // The page has keys of its own.
    if (key !== 'Escape') event.stopPropagation();
    if (event.originalEvent?.isComposing) return;
    if (key === 'Enter' && (event.ctrlKey || event.metaKey)) {
      event.preventDefault();
      this.publish();
    } else if (this.isForList(key, shiftKey)) event.preventDefault();
    else if (key === 'Enter') {
      event.preventDefault();
      document.execCommand('insertLineBreak');
      // A late list would take the next Enter.
      this.suggestions?.close();
    }
  }

  private isForList(key: string, shiftKey: boolean): boolean {
    if (this.word.ariaExpanded !== 'true' || !LIST_KEYS.includes(key)) return false;
    // It only says that the search has failed.
    if (!this.el.querySelector('[role="option"]')) return false;
    return !this.word.dispatchEvent(new KeyboardEvent('keydown', { key, shiftKey, cancelable: true }));
  }

  onKeyUp(event: JQuery.KeyUpEvent) {
    event.stopPropagation();
    if (!LIST_KEYS.includes(event.key) && event.key !== 'Escape') this.searchMention();
  }

  onPaste(event: JQuery.TriggeredEvent) {
    event.preventDefault();
    const text = (event.originalEvent as ClipboardEvent).clipboardData?.getData('text/plain');
    document.execCommand('insertText', false, text);
  }

  onCancel() {
    this.guard.leave(() => {
      this.text().replaceChildren();
      this.onInput();
      const around = this.el.parentElement;
      this.options.onCancel?.();
      if (this.isDestroyed()) returnFocusTo(nearestControl(around), { preventScroll: true });
    });
  }

  focus(): void {
    this.text().focus();
    document.getSelection()?.selectAllChildren(this.text());
    document.getSelection()?.collapseToEnd();
    // Its buttons, too.
    this.el.scrollIntoView?.({ block: 'nearest' });
  }

  publish(): void {
    const text = this.read();
    if (!text || text.length > MAX_CHARACTERS) return;
    this.refuse('');
    // Whoever writes on after a refusal would press the button with his first space.
    if (!opensKeyboard(this.text())) this.focus();
    // A refusal must not cost what was written, nor must a way out meanwhile.
    const main = this.el.querySelector<HTMLElement>('.comment-write__main')!;
    const around = this.el.parentElement;
    const sending = holdFor(this.guard.send(this.options.submit(text)), [main]);
    sending.then(
      () => {
        if (this.isDestroyed()) {
          if (document.activeElement === document.body)
            returnFocusTo(nearestControl(around), { preventScroll: true });
          return;
        }
        const [field, isHere] = [this.text(), main.contains(document.activeElement)];
        field.replaceChildren();
        this.onInput();
        // The pressed button is switched off now. Whoever writes on means the next comment, not the page's commands.
        // On a phone its buttons go: the list above is what comes before them.
        const place = opensKeyboard(field) ? nearestControl(around?.parentElement ?? null) : field;
        if (isHere) returnFocusTo(place, { preventScroll: true });
      },
      // The store has told of it.
      () => {},
    );
  }

  /** On a phone, a message at the foot of the page would cover the buttons. */
  private refuse(reason: string): true {
    this.$('.dialog-problem').text(reason).prop('hidden', !reason);
    return true;
  }

  private text(): HTMLElement {
    return this.el.querySelector('.js-text')!;
  }

  private read(): string {
    return readMentions(this.text()).trim();
  }

  /** Offers users while "@" begins the word at the cursor. */
  private searchMention(): void {
    const selection = document.getSelection();
    const node = selection?.anchorNode;
    const text = node instanceof Text && this.text().contains(node) ? node.data : '';
    const offset = selection?.anchorOffset ?? 0;
    const start = text.slice(0, offset).search(/\S+$/);
    const word = selection?.isCollapsed && start >= 0 ? getWordAt(text, start) : '';
    const name = word.startsWith('@') ? word.slice(1) : '';
    if (!name) {
      this.word.value = '';
      this.suggestions?.close();
      return;
    }
    this.place = document.createRange();
    this.place.setStart(node!, start);
    this.place.setEnd(node!, start + word.length);
    if (this.word.value === name) return;
    this.word.value = name;
    this.word.dispatchEvent(new Event('input'));
  }

  private insertMention(user: User): void {
    const { place } = this;
    if (!place || this.isDestroyed()) return;
    const [mention] = fragment(mentionToken({ id: user.id!, name: user.get('presentationName') }));
    place.deleteContents();
    place.insertNode(mention!);
    place.collapse(false);
    const selection = document.getSelection()!;
    selection.removeAllRanges();
    selection.addRange(place);
    this.word.value = '';
    this.onInput();
  }
}

/** The nodes of a stored text. */
function fragment(text: string): ChildNode[] {
  const template = document.createElement('template');
  template.innerHTML = showMentions(text).text;
  return [...template.content.childNodes];
}
