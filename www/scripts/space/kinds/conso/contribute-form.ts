/*
 * Draws a form for writing a question or a message to a group, checks it and sends it. The owner
 * calls the render methods for the pieces he wants, in the order in which they should stand, since
 * each appends to `anchor`. The chosen type is kept in `publicationType` and shown by `selectType`
 * on whatever carries a matching `data-type`. `publish` reads the fields through `getFormData`,
 * stops at the first objection, and after a success empties the form and fires a hub event by
 * which other widgets learn of the publication.
 */
import { addInputTextArea, addSelector } from '@classic/shell/builders/form-fields';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { change } from '@classic/shell/io/ask';
import { describeFailure } from '@classic/shell/io/failure';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { ownerOf } from '@classic/shell/owner';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { html, noHtml, type Html } from '@/lib/html';
import InputGuard from '@/ui/core/input-guard';
import { helpIcon, tieLabel } from './fields';

export type GroupNames = Record<string, string>;

type Kind = 'question' | 'message';
/**
 * `groups` holds the one chosen group's id, with "0" for no choice; `type` is false until a type
 * is chosen.
 */
type Publishing = { type: Kind | false; content: string; groups: string };

declare module '@classic/shell/io/ask' {
  interface Actions {
    'conso.publish': { fields: Publishing };
  }
}

const ICONS: Record<Kind, string> = { question: 'icon-help', message: 'icon-chat' };
const MESSAGE_TIME = 6000;

/** The form by which a message or a question goes to a group. Its owner has it draw the pieces that he wants. */
export class ContributeForm {
  static readonly maxLength = 500;

  /**
   * To offer fewer types, set this before drawing; the buttons find their type here by position,
   * so it must not change afterwards.
   */
  types: Kind[] = ['question', 'message'];
  n_type?: HTMLElement;
  n_publication?: HTMLElement;
  t_message?: HTMLElement;
  t_question?: HTMLElement;
  targets_selector?: HTMLElement;
  b_publish?: HTMLElement;
  /**
   * Made once and filled again for each message; it enters the page with `renderTargets`.
   */
  private readonly notice = createNode(html`<div class="publisher_notice" role="status"></div>`);
  private guard?: InputGuard;
  private stopNotice?: () => void;
  private isPublishing = false;

  constructor(
    readonly id: string,
    readonly anchor: HTMLElement,
    readonly groups: GroupNames,
    public publicationType: Kind | false,
  ) {}

  /** For a form that stands in a page: a dialog guards its own. */
  guardInput(): void {
    // Blank space alone doesn't count as text worth keeping.
    const holdsText = () => this.fields.some(({ value }) => value.trim());
    const guard = (this.guard = new InputGuard(this.anchor, holdsText));
    ownerOf(this.anchor).onEnd(() => guard.destroy());
  }

  renderTooltip(): void {
    this.anchor.append(helpIcon(T('contributeForm_help_tooltip')));
  }

  renderImage(): void {
    this.add(
      html`<div class="publisher_image">
        <span class="publication-icon publication-icon-question"
          ><i class="icon-help" aria-hidden="true"></i
        ></span>
        ${htmlLabel('questionuploader_dialog_intro')}
      </div>`,
    );
  }

  renderTypes(cssClass = 'publisher_type clearfix'): void {
    const option = (type: Kind) =>
      html`<div class="publisher-type-option option-${type}" data-type="${type}">
        <button type="button" class="mdc-button">
          <i class="small-publication-icon publication-icon-${type} ${ICONS[type]}" aria-hidden="true"></i
          >&nbsp;${htmlLabel(`conso_type_${type}`)}
        </button>
        <span class="option-arrow"></span>
      </div>`;
    this.n_type = this.add(html`<div class="${cssClass}">${this.types.map(option)}</div>`);
    for (const [index, button] of this.n_type.querySelectorAll('button').entries())
      button.addEventListener('click', () => this.selectType(this.types[index]!));
    // The new elements carry no mark yet, so the current choice is applied again; with `false`
    // none is selected.
    this.selectType(this.publicationType);
  }

  renderPublication(cssClass = 'publisher_content'): void {
    this.n_publication = this.add(html`<div class="${cssClass}"></div>`);
    // Each type has a text area of its own that stays in the page, so switching the type loses
    // nothing that was written.
    for (const type of this.types) {
      const form = createNode(
        html`<div class="publisher-form publisher-form-${type}" data-type="${type}"></div>`,
      );
      form.append(this.renderPublicationForm(type));
      this.n_publication.append(form);
    }
    this.selectType(this.publicationType);
  }

  renderPublicationForm(type: Kind): HTMLElement {
    const placeholder = T(`conso_placeholder_${type}`);
    const options = { id: `${this.id}_textArea`, placeholder, maxLength: ContributeForm.maxLength };
    return (this[`t_${type}`] = tieLabel(addInputTextArea(options), placeholder));
  }

  /**
   * Key 0 replaces a group of that number, if there is one. Integer keys of an object come in
   * ascending order, so groups 7 and 3 are listed as 0, 3, 7, with "---" first although it is
   * written last.
   */
  renderTargets(cssClass = 'contributeform_publish_in_category', selected: string | number = 0): void {
    const field = addSelector({
      id: `${this.id}_selector`,
      label: htmlLabel('contributeform_publish_in_category'),
      sep: 'sep2',
      cssClasses: [cssClass],
      options: { ...this.groups, 0: '---' },
      selected,
    });
    this.targets_selector = tieLabel(field);
    this.anchor.append(field, this.notice);
  }

  renderPublishButton(cssClass = 'publisher_actions'): void {
    const block = this.add(
      html`<div class="${cssClass}">
        <button type="button" class="publish mdc-button mdc-button--unelevated">
          ${htmlLabel('conso_publish_action')}
        </button>
      </div>`,
    );
    this.b_publish = block.querySelector('button')!;
    this.b_publish.addEventListener('click', () => void this.publish());
  }

  /** What is being written for another type can be left alone. */
  resetForm(part = this.anchor): void {
    for (const field of part.querySelectorAll('textarea')) {
      field.value = '';
      // Its label counts again.
      field.dispatchEvent(new Event('input', { bubbles: true }));
    }
    // The group goes back to the first choice even when only one type's text is cleared.
    const select = this.targets_selector?.querySelector('select');
    if (select) select.selectedIndex = 0;
    this.guard?.noteSave();
  }

  selectType(type: Kind | false): void {
    this.publicationType = type;
    for (const part of this.anchor.querySelectorAll<HTMLElement>('[data-type]')) {
      const isSelected = part.classList.toggle('selected', part.dataset.type === type);
      part.querySelector('button')?.setAttribute('aria-pressed', String(isSelected));
    }
  }

  getFormData(): Publishing {
    const type = this.publicationType;
    // Without a type the content is empty, whatever the text areas hold, so `publish` objects and
    // never sends `false` as a type.
    const content = (type && this[`t_${type}`]?.querySelector('textarea')?.value) || '';
    return { type, content, groups: this.targets_selector?.querySelector('select')?.value ?? '0' };
  }

  /**
   * Emptiness ignores blanks at the ends, but the length counts them: 500 characters pass, and 501
   * fail even if the last is a space.
   */
  fieldIsEmpty = () => !this.getFormData().content.trim();
  fieldIsTooLong = () => this.getFormData().content.length > ContributeForm.maxLength;

  /** True once the server has accepted; a refusal or a failure shows in the form. */
  async publish(needReset = true): Promise<boolean> {
    // The button is only marked as disabled and can still be pressed, so this flag is what stops a
    // second sending.
    if (this.isPublishing) return false;
    const objection = this.objection();
    if (objection) {
      this.drawTimedMessage(objection, 'warning');
      return false;
    }
    // Read once before the wait: the type can still be switched while the request runs, and the
    // reset and the event below must fit what was sent.
    const data = this.getFormData();
    this.clearNotice();
    this.markPublishing(true);
    try {
      const publishing = change('conso.publish', data);
      await (this.guard?.send(publishing) ?? publishing);
    } catch (error) {
      const failed = htmlLabel('contributeForm_publish_ko');
      // A form that has left the page can't show its notice, so the failure is told in a dialog.
      if (this.anchor.isConnected) this.drawTimedMessage(html`${failed} ${describeFailure(error)}`, 'error');
      else tellFailure(error, failed);
      return false;
    } finally {
      this.markPublishing(false);
    }
    // With a question sent and a message half written, only `t_question` is emptied.
    if (needReset) this.resetForm(data.type ? this[`t_${data.type}`] : undefined);
    this.drawTimedMessage(htmlLabel('contributeForm_publish_ok'), 'success');
    hub.fire(
      data.type === 'question' ? ClassicEvents.ON_QUESTION_UPLOADED : ClassicEvents.ON_MESSAGE_UPLOADED,
    );
    return true;
  }

  /** An error stays until the next try. */
  drawTimedMessage(message: Html, kind: 'success' | 'warning' | 'error'): void {
    // This also stops the timer of the message before. Otherwise a warning's six seconds could run
    // out during a later error and wipe it.
    this.clearNotice();
    this.notice.dataset.kind = kind;
    showFragment(this.notice, message);
    if (kind !== 'error')
      this.stopNotice = ownerOf(this.notice).later(MESSAGE_TIME, () => this.clearNotice());
  }

  private clearNotice(): void {
    this.stopNotice?.();
    showFragment(this.notice, noHtml);
  }

  /**
   * The first objection wins: no text, then no group, then too much text. Undefined means that the
   * form may be sent.
   */
  private objection(): Html | undefined {
    if (this.fieldIsEmpty()) return htmlLabel('contributeform_publish_empty');
    if (this.getFormData().groups === '0') return htmlLabel('contributeform_publish_in_category');
    return this.fieldIsTooLong() ? htmlLabel('contributeForm_publish_too_long') : undefined;
  }

  private markPublishing(isPublishing: boolean): void {
    this.isPublishing = isPublishing;
    this.b_publish?.setAttribute('aria-disabled', String(isPublishing));
    // Read-only fields keep their text and focus, and what is on its way can't be edited. The
    // areas of the other types are locked too.
    for (const field of this.fields) field.readOnly = isPublishing;
  }

  private get fields(): HTMLTextAreaElement[] {
    return [...this.anchor.querySelectorAll('textarea')];
  }

  private add(markup: Html): HTMLElement {
    return this.anchor.appendChild(createNode(markup));
  }
}
