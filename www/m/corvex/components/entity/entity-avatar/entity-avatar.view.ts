/*
 * Draws a picture, with a star for the level of completeness where one is reached. The picture is
 * chosen in template, which also marks the element when there is none, and levelIcon picks the
 * star. A model isn't required: without one a help icon takes the place of the picture.
 */
import type Entity from '@/corvex/models/entity.model';
import { html, safeUrl } from '@/lib/html';
import { getDefaultEntityTypeAvatarUrl } from '@/lib/helpers-urls';
import { ZELKAvatar } from '@/ui/zelk/components/avatar/ZELKAvatar';
import { levelIcon } from '@/corvex/components/entity/entity-completeness/levels';

interface EntityAvatarOptions {
  /** Shows how complete the entity is, unless it is false. */
  displayScoreIcon?: boolean;
}

/** The picture of an entity or, when it has none, that of its type. */
export default class EntityAvatar extends ZELKAvatar<EntityAvatarOptions, Entity | undefined> {
  className() {
    return 'entity-avatar';
  }

  modelEvents() {
    // The star depends on completenessLevel, but the redraw hangs on completionRate, so the two
    // should be set together.
    return { 'change:completionRate change:avatarCropPath': 'render' };
  }

  data() {
    // Without a model this is false, like for a person.
    return { square: Boolean(this.model && this.model.get('entityType') !== 'Person') };
  }

  template() {
    const { avatarCropPath, entityType, completenessLevel } = this.model?.attributes ?? {};
    // An own picture goes before that of the type. With neither, the value is falsy and the help
    // icon shows.
    const picture = avatarCropPath || (entityType && getDefaultEntityTypeAvatarUrl(entityType));
    const star = this.options.displayScoreIcon !== false && levelIcon(completenessLevel);
    // The class sits on the view's own element, outside the returned markup, so it has to be set
    // or removed at each drawing.
    this.el.classList.toggle('entity-avatar--empty', !picture);
    return html`<div class="zelk-avatar__content">
        ${
          picture
            ? html`<img class="entity-avatar__picture" src="${safeUrl(picture)}" alt="" />`
            : html`<i class="icon-help"></i>`
        }
      </div>
      ${star && html`<i class="entity-avatar__star icon-${star}"></i>`}`;
  }
}
