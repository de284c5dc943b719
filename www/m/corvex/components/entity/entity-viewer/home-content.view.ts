/*
 * Draws an entity's description, kind, date of last change and hashtags from a template, then puts
 * child views into the places for hashtags and completeness. The model's events decide how much is
 * redrawn: a new rate or date touches only its own part, while a new summary or category renders
 * everything. The activity popup is loaded on demand and kept in a field until the next render or
 * the view's end. The short mode drops the headings, the hashtags and the activity button.
 */
import type Entity from '@/corvex/models/entity.model';
import { formatTimestamp } from '@/lib/helpers/helpers-templates';
import { cleanHtml, html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import type { EntityViewer } from '@/corvex/components/activity/EntityActivityPopup.vue';
import HashtagChipSet from '@/corvex/components/hashtag/hashtag-chip/hashtag-chip-set.view';
import EntityCompleteness from '@/corvex/components/entity/entity-completeness/entity-completeness.view';
import type { ActivityPopup } from './activity-popup';

/**
 * Only the type is imported above, so the popup's code is not asked for until a click calls this.
 */
const loadActivityPopup = lazy(() => import('./activity-popup'));

interface HomeContentOptions {
  /** Leaves out what leads further. */
  displayMode?: 'short';
  /** Who shows it; the activity leads to the tabs of a viewer. */
  entityViewer?: EntityViewer;
}

/** What an entity is: its description, kind, hashtags and score. */
export default class HomeContent extends View<HomeContentOptions, Entity> {
  declare private activity?: ActivityPopup;

  className() {
    return 'entity-home';
  }

  regions() {
    return { hashtags: '.js-hashtags', completeness: '.js-completeness' };
  }

  events() {
    return { 'click .js-activity': 'onClickActivity' };
  }

  modelEvents() {
    return {
      'change:completionRate': 'showCompleteness',
      'change:lastModif': 'showDate',
      'change:summary change:category': 'render',
    };
  }

  template() {
    const { summary } = this.model.attributes;
    const heading = (key: string) =>
      !this.isShort() && html`<h3 class="entity-home__heading">${t(`main:entity.viewer.${key}`)}</h3>`;
    // The section depends on what cleanHtml leaves, not on the raw summary.
    const description = cleanHtml(summary);
    return html`${
        description.text &&
        html`<section>
          ${heading('description')}
          <div class="entity-home__summary">${description}</div>
        </section>`
      }
      <section class="entity-home__infos">
        ${heading('infos')}
        <div><i class="icon-${this.model.get('typeIcon')}"></i> ${this.model.get('typeAndCat')}</div>
        <div>
          <i class="icon-history"></i>
          <span class="js-date">${this.changedOn()}</span>
        </div>
        ${
          !this.isShort() &&
          html`<button type="button" class="entity-home__activity print-hide js-activity">
            ${t('main:activity.see-all')}
          </button>`
        }
      </section>
      ${this.hasHashtags() && html`<section>${heading('hashtags')}${hashtagPlace}</section>`}
      <section class="js-completeness"></section>
      <div class="js-activity-popup"></div>`;
  }

  onBeforeRender() {
    // The popup was mounted in an element that rendering replaces. Clearing the field as well lets
    // the next click mount a new popup in the new element.
    this.activity?.destroy();
    this.activity = undefined;
  }

  onBeforeDestroy() {
    this.activity?.destroy();
  }

  onRender() {
    this.el.classList.toggle('entity-home--short', this.isShort());
    // Must be the same test as in the template, since the region's element exists only when it
    // holds.
    if (this.hasHashtags()) {
      const collection = this.model.get('hashtags');
      this.showChildView('hashtags', new HashtagChipSet({ collection }));
    }
    this.showCompleteness();
  }

  showCompleteness(): void {
    const { completionRate, detailedCompletionRate } = this.model.attributes;
    const region = this.getRegion('completeness');
    // A rate of 0 counts as none: without a detailed rate the region is emptied, with one it is
    // still shown.
    if (!completionRate && !detailedCompletionRate) region.empty();
    else region.show(new EntityCompleteness({ model: this.model, hasLink: !this.isShort() }));
  }

  showDate(): void {
    // Writing only the text leaves the child views and an open popup alone.
    this.el.querySelector('.js-date')!.textContent = this.changedOn();
  }

  private changedOn(): string {
    const date = formatTimestamp('shortFormat', this.model.get('lastModif'));
    // An empty date is returned as it is, so no sentence without a date appears.
    return date && t('main:entity.viewer.changed-on', { date });
  }

  onClickActivity() {
    this.showActivity().catch(console.error);
  }

  private isShort(): boolean {
    return this.options.displayMode === 'short';
  }

  private hasHashtags(): boolean {
    return !this.isShort() && Boolean(this.model.get('hashtags')?.length);
  }

  private async showActivity(): Promise<void> {
    await openLate(loadActivityPopup(), (mount) => {
      // The view may have been destroyed while the popup's code was loading.
      if (this.isDestroyed()) return;
      // Mounted by the first click; later clicks only show the same popup again.
      this.activity ??= mount(
        this.el.querySelector('.js-activity-popup')!,
        this.model,
        this.options.entityViewer,
      );
      this.activity.show();
    });
  }
}

/**
 * May stand below the class because the template reads it only when a view renders, after the
 * module has run.
 */
const hashtagPlace: Html = html`<div class="js-hashtags"></div>`;
