/*
 * Builds the markup of an entity's head from its attributes, with an empty place for the avatar,
 * which the view that uses the markup fills once it is rendered.
 */
import type Entity from '@/corvex/models/entity.model';
import { cssUrl, html, type Html, type HtmlValue } from '@/lib/html';
import { getEntityBannerImageUrl } from '@/lib/helpers-urls';

/** What names an entity, over its picture; the regions are `.js-avatar` and those of what is added. */
export function displayHeader(
  entity: Entity,
  { actions, below }: { actions?: HtmlValue; below?: HtmlValue } = {},
): Html {
  const { title, postIt } = entity.attributes;
  const banner = getEntityBannerImageUrl(entity);
  // Without a banner the falsy value passes through, so no `background-image` rule is built.
  const style = banner && `background-image: ${cssUrl(banner)}`;
  return html`<header class="entity-header ${banner && 'entity-header--pictured'}" style="${style}">
    <div class="entity-header__avatar js-avatar"></div>
    <div class="entity-header__names">
      <h2 class="entity-header__title"><span class="js-title" title="${title}">${title}</span>${below}</h2>
      <p class="entity-header__post-it js-post-it">${postIt}</p>
    </div>
    ${actions}
  </header>`;
}
