/*
 * Registers a form editor made of a login button, a logout button that starts hidden, and a status
 * line. Its string value is set by code, not typed. Click handlers come from the options last
 * given to render; without them openModal and logout run, which a type's script can replace
 * through extend. Whatever a script passes to setValue goes through accept first, so the value is
 * a string in any case.
 */
import type SourceType from '@/corvex/models/source-type.model';
import { callServer } from '@/lib/server';
import { extendClass } from '@/lib/extensions';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { getProxyRestUrl } from '@/lib/helpers-urls';
import { iconButton } from '@/ui/core/icon-button';
import Editor from '@/ui/form/editor';
import { registerEditor } from '@/ui/form/registry';
import type { Validator } from '@/ui/form/schema';

/**
 * The handlers are called with the editor as `this`, so a script can use setValue, loginButton or
 * getTicket inside them.
 */
interface LoginOptions {
  loginEvent?(this: SourceComplexLogin): void;
  logoutEvent?(this: SourceComplexLogin): void;
  buttonName?: string;
  disabled?: boolean;
}

/** A button as a type's script handles it. */
const handleOf = (button: HTMLElement) => ({
  enable: () => button.removeAttribute('disabled'),
  disable: () => button.setAttribute('disabled', ''),
  show: () => button.classList.remove('hidden'),
  hide: () => button.classList.add('hidden'),
});

/** For sources that need an interactive login. Its value, which a type's script sets, never shows. */
export default class SourceComplexLogin extends Editor<string> {
  static extend(members: object): typeof SourceComplexLogin {
    return extendClass(this, members);
  }

  /**
   * Kept from the last render that was given options, so a render without arguments doesn't lose
   * the handlers.
   */
  declare private login?: LoginOptions;

  get loginButton() {
    return handleOf(this.el.querySelector('.js-login')!);
  }

  get logoutButton() {
    return handleOf(this.el.querySelector('.js-logout')!);
  }

  className() {
    return 'source-login';
  }

  /**
   * The handler is looked up at the click, so options from a later render are the ones that count.
   */
  events() {
    return {
      'click .js-login': () => (this.login?.loginEvent ?? this.openModal).call(this),
      'click .js-logout': () => (this.login?.logoutEvent ?? this.logout).call(this),
    };
  }

  template() {
    const { buttonName = 'Connexion', disabled } = this.login ?? {};
    const state = disabled && html`disabled`;
    return html`<button type="button" class="mdc-button mdc-button--outlined js-login" ${state}>
        ${buttonName}
      </button>
      ${iconButton('icon icon-logout-1', t('cairnel:logout'), { class: 'js-logout hidden', disabled })}
      <span id="button-login-msg" role="status"></span>`;
  }

  render(options?: LoginOptions): this {
    this.login = options ?? this.login;
    return super.render();
  }

  isGroup(): boolean {
    return true;
  }

  validators(): readonly Validator[] {
    return [{ type: 'required', message: 'main:formErrorGeneric.error-required' }];
  }

  /** The field's error goes once the login has succeeded. */
  setValue(value: unknown): void {
    this.change(this.accept(value));
  }

  openModal(): void {
    console.warn('No event specified.');
  }

  logout(): void {
    console.warn('No event specified.');
  }

  displaySuccessMessage(message: string): void {
    const note = Object.assign(document.createElement('span'), {
      className: 'source-login-msg-success',
      textContent: message,
    });
    // Adds to the notes already there and clears none of them.
    this.el.querySelector('#button-login-msg')!.append(note);
  }

  async getTicket(): Promise<unknown> {
    // The model must hold its sourceType by now. Without one this throws, which reaches the caller
    // as a rejected promise.
    const { id } = this.model.get('sourceType') as SourceType;
    return callServer({ method: 'POST', url: getProxyRestUrl('/sources/ticket'), data: { sourceType: id } });
  }

  /**
   * setValue(42) or setValue(null) thus empties the value.
   */
  protected accept(value: unknown): string {
    return typeof value === 'string' ? value : '';
  }
}

registerEditor('SourceComplexLogin', SourceComplexLogin);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    SourceComplexLogin: object;
  }
}
