import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { loadClassicUnit, loadClassicUnitsByName } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { isHeldIn } from '@/ui/core/input-guard';
import type { ClassicContent } from './kind-views';
import WidgetNoticeView from './widget-notice.view';

interface ClassicAttributes extends WidgetAttributes {
  data?: ClassicContent | null;
  /** Its key in the factory of the classic widgets. */
  qivType?: string;
  /** The classic units that it needs. */
  yuiDependencies?: string[];
}

/** A widget of the classic pages, which asks for its content and draws it by itself. */
export default class ClassicWidgetView extends WidgetContentView<ClassicAttributes> {
  /** It does say so, but a page to be printed doesn't wait for ever for a slow answer. */
  static sayIsReady = false;

  regions() {
    return { notice: '.js-notice' };
  }

  template() {
    return html`<div class="js-notice"></div>
      <div class="classic-widget" id="${this.model.id}_content" item_id="${this.model.id}"></div>`;
  }

  onAttach() {
    // Whoever moves it to another column keeps what he has typed there.
    if (!isHeldIn(this.el)) this.whenInSight(() => void this.start());
  }

  private async start(): Promise<void> {
    this.getRegion('notice').empty();
    try {
      await this.showWidget();
    } catch (error) {
      console.warn(error);
      const notice = new WidgetNoticeView({
        text: t('harrowby:dashboard.widget-failed'),
        button: t('harrowby:dashboard.try-again'),
        onClick: () => void this.start(),
      });
      if (!this.isDestroyed()) this.showChildView('notice', notice);
    }
    sayIsDrawn(this);
  }

  private async showWidget(): Promise<void> {
    const { id, name, data, qivType: type = '', yuiDependencies = [] } = this.model.attributes;
    const [factory] = await this.whileAlive(
      Promise.all([
        loadClassicUnit('qivSpaceWidget', { isQuiet: true }),
        loadClassicUnitsByName(yuiDependencies, { isQuiet: true }),
      ]),
    );
    const widget = await factory.loadDependenciesAndCreateSpaceWidget(type, id, {
      id,
      type,
      name: data?.name ?? name,
      configuration: data?.YUIParam?.myParams ?? {},
      content_node: `#${id}_content`,
    });
    if (this.isDestroyed()) return widget.remove();
    this.own(() => widget.remove(), 'widget');
    await widget.init();
  }
}
