import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import { canGoToKorvane } from '@/lib/helpers/helpers-rights';
import { cleanHtml, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import type { ClassicContent } from './widget-kinds';
import WidgetNoticeView from './widget-notice.view';

/** A widget of the classic pages: their last answer for it, or else the way to them. */
export default class ClassicWidgetView extends WidgetContentView {
  regions() {
    return { content: '.classic-widget' };
  }

  template() {
    return html`<div class="classic-widget" id="${this.model.id}_content">
      ${cleanHtml(this.lastAnswer())}
    </div>`;
  }

  onRender() {
    if (this.lastAnswer()) return;
    const notice = new WidgetNoticeView({
      text: t('harrowby:dashboard.widget-elsewhere'),
      ...(canGoToKorvane() && {
        button: t('harrowby:navbar.go-to-korvane'),
        onClick: () => mainChannel.request('controller:goToKorvane'),
      }),
    });
    this.showChildView('content', notice);
  }

  private lastAnswer(): string {
    return (this.model.get('data') as ClassicContent | null | undefined)?.html ?? '';
  }
}
