/*
 * Draws a bar of buttons from a list of entries. The template lays out one empty span per entry,
 * and after rendering each span becomes the region of its button.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import FlatButton from '@/ui/Button/FlatButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';

export interface BarAction {
  iconName: string;
  /** The key of its label. */
  key: string;
  /** Its label gives way where the bar is narrow. */
  isMinor?: boolean;
  action(): void;
}

export default class ActionBarView extends View<{ actions: readonly BarAction[] }> {
  className() {
    return 'rules-bar';
  }

  template() {
    return html`${this.options.actions.map(() => html`<span></span>`)}`;
  }

  onRender() {
    for (const [index, action] of this.options.actions.entries()) this.addToolbarButton(action, index);
  }

  private addToolbarButton(entry: BarAction, index: number): void {
    const { iconName, key, isMinor } = entry;
    const button = new FlatButton({
      label: t(key),
      tooltip: t(key),
      icon: new FontIcon({ iconName }),
      styleType: 'primary',
      type: 'submit',
      style: isMinor ? 'rules-bar__minor' : null,
      // Called through the entry, so an `action` that uses `this` still finds its own entry.
      onClick: () => entry.action(),
    });
    // The index fits because template and loop follow the same order. The key also names the
    // region, so it must be unique within a bar.
    this.addRegion(key, { el: this.el.children[index] as HTMLElement, replaceElement: true });
    this.showChildView(key, button);
  }
}
