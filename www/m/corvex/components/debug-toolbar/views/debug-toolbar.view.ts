/*
 * Draws a toolbar whose switches turn feature classes on the page's root element on and off. The
 * state lives in those classes and not in the view: a click changes them, and the switches are
 * then redrawn from what the root element says. The user's avatar is fetched separately and
 * becomes the icon's background when it arrives.
 */
import { cssUrl, html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { getImageUrl } from '@/lib/helpers-urls';
import { mainChannel } from '@/message-channels';

/**
 * The keys serve as class names on the root element, the values as button labels.
 */
const FEATURES = { flexbox: 'Flexbox', flexwrap: 'Flexwrap' };

/** Lets developers see a page as browsers draw it that lack a feature. */
export default class DebugToolbarView extends View {
  className() {
    return 'debug-toolbar';
  }

  events() {
    return {
      'click .debug-toolbar-icon': () => this.el.classList.toggle('debug-toolbar-opened'),
      'click .debug-toolbar-switch': this.onClickSwitch,
    };
  }

  template() {
    return html`<button class="debug-toolbar-icon" type="button" aria-label="Debug"></button>
      ${Object.entries(FEATURES).map(
        ([name, label]) =>
          html`<button class="debug-toolbar-switch" type="button" data-feature="${name}">
            <i></i> ${label}
          </button>`,
      )}`;
  }

  onRender() {
    mainChannel.request('store:user:getCurrent').then((user) => {
      const avatar = user.get('avatar');
      const icon = this.el.querySelector<HTMLElement>('.debug-toolbar-icon');
      // The answer comes after the render, so both the avatar and the button are checked before
      // the style is set.
      if (avatar && icon) icon.style.backgroundImage = cssUrl(getImageUrl(avatar));
    });
    this.drawSwitches();
  }

  onClickSwitch({ currentTarget }: { currentTarget: HTMLElement }) {
    const name = currentTarget.dataset.feature!;
    const { classList } = document.documentElement;
    // The inner toggle returns true when the class is now there, and its opposite forces the "no-"
    // class, so one click leaves exactly one of the two. From "no-flexbox", the inner call adds
    // "flexbox" and returns true, and "no-flexbox" is removed.
    classList.toggle(`no-${name}`, !classList.toggle(name));
    this.drawSwitches();
  }

  private drawSwitches(): void {
    for (const button of this.el.querySelectorAll<HTMLElement>('.debug-toolbar-switch')) {
      // Only the plain class counts as on; with neither "flexbox" nor "no-flexbox" present, the
      // switch shows as off.
      const isOn = document.documentElement.classList.contains(button.dataset.feature!);
      button.classList.toggle('enabled', isOn);
      button.classList.toggle('disabled', !isOn);
      button.querySelector('i')!.className = `icon ${isOn ? 'icon-check' : 'icon-check-empty'}`;
    }
  }
}
