/*
 * Shows the score of an entity with its gauge and, unless hasLink is false, opens the full details
 * when pressed. The element is made pressable once, in initialize, and a click then loads the
 * helper and shows its dialog.
 */
import App from '@/app';
import type Entity from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View } from '@/lib/mvc';
import { makePressable } from '@/ui/core/press';
import { displayScore } from './levels';

interface CompletenessOptions {
  /** Opens the details of the score, unless it is false. */
  hasLink?: boolean;
}

/**
 * Loaded at the first click, so that showing a score doesn't bring in the helper.
 */
const loadHelper = lazy(() => import('@/corvex/components/entity/entity-helper'));

/** How complete an entity is, in short. */
export default class EntityCompleteness extends View<CompletenessOptions, Entity> {
  className() {
    return 'entity-completeness';
  }

  events() {
    return { click: 'onClick' };
  }

  template() {
    const { completionRate, completenessLevel } = this.model.attributes;
    return html`<div>${t('main:entity.completeness.score')} <b>${completionRate}</b></div>
      ${displayScore(completionRate, completenessLevel)}`;
  }

  initialize() {
    // Leaving hasLink out counts as true; false alone switches the link off.
    if (this.options.hasLink === false) return;
    this.el.classList.add('clickable');
    makePressable(this.el);
  }

  onClick() {
    // The click handler is bound in either case, so the option must be tested here too.
    if (this.options.hasLink !== false) this.showDetails().catch(console.error);
  }

  private async showDetails(): Promise<void> {
    const { displayDialog } = await this.whileAlive(loadHelper());
    await displayDialog('score', this.model, {}, { isFullScreen: App.isMobileSize() });
  }
}
