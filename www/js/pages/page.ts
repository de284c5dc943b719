import { find } from '../dom';
import type { MobileLoginService } from '../login-service';

export const LOGIN = 'standard_login';
export const KEY_ACTIVATION = 'login_certificate';
export const KEY_ACTIVATION_SUCCESS = 'login_certificate_success';
export const USER_SELECT = 'login_user_select';
export const PAGES = [LOGIN, KEY_ACTIVATION, KEY_ACTIVATION_SUCCESS, USER_SELECT];
export const OVERLAY = 'waiting_overlay';

/** One showing of a part of the start page. Its listeners end with it, so a tap acts once. */
export abstract class Page {
  abstract readonly id: string;
  private readonly life = new AbortController();

  constructor(protected readonly service: MobileLoginService) {}

  abstract render(): void | Promise<void>;

  abstract addEventListeners(): void;

  goBack(): void {}

  destroy(): void {
    this.life.abort();
  }

  protected get element(): HTMLElement {
    return find(`#${this.id}`);
  }

  protected find<Found extends HTMLElement = HTMLElement>(selector: string): Found {
    return find<Found>(selector, this.element);
  }

  protected on<Name extends keyof HTMLElementEventMap>(
    target: HTMLElement,
    name: Name,
    listener: (event: HTMLElementEventMap[Name]) => unknown,
  ): void {
    target.addEventListener(name, listener, { signal: this.life.signal });
  }

  protected onSubmit(listener: () => unknown): void {
    this.on(this.element, 'submit', (event) => {
      event.preventDefault();
      listener();
    });
  }
}
