import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { removeNode } from '@classic/shell/owner';
import { isOn, settings, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { isHeldIn } from '@/ui/core/input-guard';
import type { WidgetConfig } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';
import { ContributeForm, type GroupNames } from './contribute-form';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** People share knowledge documents and ask questions. */
    QIV_FEATURE_KM?: Flag;
  }
}

/** Publishes a message or a question. */
export class ContributeWidget extends qivSpaceWidget {
  groups: GroupNames = {};

  applyConfig(config: WidgetConfig<{ groups?: GroupNames }>): void {
    super.applyConfig(config);
    this.groups = config.configuration?.groups ?? {};
  }

  renderContent(): void {
    // Whoever gives it another title keeps what he is writing.
    if (!this.contentNode || isHeldIn(this.contentNode)) return;
    const place = createNode(html`<div class="publisher"></div>`);
    showFragment(this.contentNode, place);
    // In the portal the element around it outlives the widget.
    this.owner.onEnd(() => removeNode(place));
    const type = isOn(settings.QIV_FEATURE_KM) && 'question';
    const form = new ContributeForm('contributeWidget', place, this.groups, type);
    form.renderTooltip();
    form.renderTypes();
    form.renderPublication();
    form.renderTargets();
    form.renderPublishButton();
    form.guardInput();
  }
}
