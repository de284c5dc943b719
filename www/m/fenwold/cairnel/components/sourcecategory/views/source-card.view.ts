/*
 * Draws one card for a category or a type and turns its clicks into navigation. The subscribable
 * option decides between the two: a category's main button browses to it, a type's opens the form
 * for a new source. A type's card also has an info button that leads to the type's page.
 */
import { Consts } from '@/consts';
import type SourceCategory from '@/corvex/models/source-category.model';
import type SourceType from '@/corvex/models/source-type.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { iconButton } from '@/ui/core/icon-button';
import { userCanCreate } from '@/fenwold/cairnel/distant-config';
import { browse, openNewSourceForm } from '@/fenwold/cairnel/host';

export interface CardOptions {
  /** It stands for a type, of which a click begins a new source; else for a category, which a click opens. */
  subscribable?: boolean;
}

export default class SourceCardView extends View<CardOptions, SourceCategory | SourceType> {
  tagName() {
    return 'li';
  }

  className() {
    return 'mdc-card source-card';
  }

  events() {
    return { 'click .click-goto': 'handleClick', 'click [name="action-mode-view"]': 'onClickModeDetails' };
  }

  template() {
    // Reads either model through one signature of get, for the three fields used here.
    const model: Pick<SourceCategory, 'get'> = this.model;
    const [img, title, desc] = [model.get('img'), model.get('title'), model.get('desc')];
    const { subscribable } = this.options;
    const details = t('cairnel:details-of', { name: t(title) });
    // Always true for a category. For a type it depends on the right to create, and without that
    // the leading style and the add label are left out.
    const leadsOn = !subscribable || userCanCreate();
    return html`<button
        type="button"
        class="source-card__main ${leadsOn && 'source-card__main--leading'} click-goto"
      >
        <img src="${getVelquorUrl(img)}" alt="" />
        <span class="source-card__title">${t(title)}</span>
        <span class="source-card__text">${t(desc)}</span>
        ${
          subscribable &&
          leadsOn &&
          html`<span class="source-card__add"
            ><i class="icon-plus" aria-hidden="true"></i>${t('cairnel:add')}</span
          >`
        }
      </button>
      ${subscribable && iconButton('icon-info', details, { name: 'action-mode-view' })}`;
  }

  onClickModeDetails() {
    // A category's card has no info button, so it gets here through handleClick.
    browse(this.options.subscribable ? Consts.TYPE_SOURCE_TYPE : Consts.TYPE_SOURCE_CATEGORY, this.model.id);
  }

  handleClick() {
    if (this.options.subscribable) openNewSourceForm(String(this.model.id));
    else this.onClickModeDetails();
  }
}
