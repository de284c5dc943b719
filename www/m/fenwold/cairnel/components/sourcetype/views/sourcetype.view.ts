import { Consts } from '@/consts';
import type SourceType from '@/corvex/models/source-type.model';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { userCanCreate } from '@/fenwold/cairnel/distant-config';
import { browse, openNewSourceForm } from '@/fenwold/cairnel/host';
import { typeHeader } from '@/fenwold/cairnel/components/sourcetype/type-header.template';

/** One type of source, and the way to a new source of it. */
export default class SourceTypeView extends View<object, SourceType> {
  className() {
    return 'sourcetype-container boxContent--horizontal';
  }

  events() {
    return {
      'click [name="action-mode-add"]': 'onClickModeAdd',
      'click [name="action-mode-close"]': 'onClickModeClose',
    };
  }

  template() {
    const url = this.model.get('url');
    // The tree also leads to types that the server no longer offers.
    const canCreate = userCanCreate() && this.model.get('enabled') === true;
    return typeHeader(
      this.model,
      html`${
        url &&
        html`<a
          class="mdc-button source-type-actions-goto"
          href="${safeUrl(url)}"
          target="_blank"
          rel="noopener"
          >${t('cairnel:learn-more')}</a
        >`
      }
      ${
        canCreate &&
        html`<button type="button" class="mdc-button mdc-button--unelevated" name="action-mode-add">
          <i class="icon-plus" aria-hidden="true"></i>${t('cairnel:add')}
        </button>`
      }`,
    );
  }

  onClickModeAdd() {
    openNewSourceForm(this.model.get('id'));
  }

  /** To its category, also when the user hasn't come from there. */
  onClickModeClose() {
    const category = this.model.get('category');
    if (category) browse(Consts.TYPE_SOURCE_CATEGORY, category.id);
    else browse(Consts.TYPE_SOURCE_CATEGORIES);
  }
}
