/*
 * Builds the header shared by a type's page and the source form. The close button has a name but
 * no behaviour here: the view that includes the header must handle clicks on action-mode-close
 * itself.
 */
import type SourceType from '@/corvex/models/source-type.model';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { iconButton } from '@/ui/core/icon-button';

/** What a type is and what it reads, with some buttons and one that closes. */
export function typeHeader(type: SourceType, actions?: Html): Html {
  // Without a value the note is left out; otherwise it is translated first and then placed in the
  // sentence.
  const indexedData = type.get('indexedData');
  return html`<div class="source-type">
    <img src="${getVelquorUrl(type.get('img'))}" alt="" />
    <div class="source-type__text">
      <h2>${t(type.get('title'))}</h2>
      <p>${t(type.get('desc'))}</p>
      ${indexedData && html`<p class="source-type__note">${t('cairnel:indexed-data', { data: t(indexedData) })}</p>`}
    </div>
    <div class="source-type__actions">
      ${actions}
      <span class="source-type-actions-close">
        ${iconButton('mat-icon icon-close', t('cairnel:close'), { name: 'action-mode-close' })}
      </span>
    </div>
  </div>`;
}
