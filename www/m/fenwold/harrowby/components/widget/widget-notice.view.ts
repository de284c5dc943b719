import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

interface NoticeOptions {
  text: string;
  /** What the user can do about it. */
  button?: string;
  onClick?(): void;
}

/** Stands in a widget whose content can't be shown, and says why. */
export default class WidgetNoticeView extends View<NoticeOptions> {
  className() {
    return 'widget-notice';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const { text, button } = this.options;
    return html`<p>${text}</p>
      ${button && html`<button zelk-btn outline color="primary" label="${button}" on-click="onClickButton"></button>`}`;
  }

  onClickButton() {
    this.options.onClick?.();
  }
}
