import { html } from '@/lib/html';
import UIView from '@/ui/UIView/UIView.view';

/** A panel whose regions `header` and `content` its owner fills. */
export default class HeaderPanel extends UIView {
  className() {
    return 'headerPanel';
  }

  regions() {
    return { header: '.headerPanel_header', content: '.headerPanel_content' };
  }

  template() {
    return html`<div class="headerPanel_header"></div>
      <div class="headerPanel_content"></div>`;
  }
}
