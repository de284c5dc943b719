import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';

/** The icons of the levels of completeness, from the first to the last. */
const ICONS = ['star-empty', 'star-half-alt', 'star'];
const MOST_POINTS = 50;

/** No icon for an entity that hasn't reached a level. */
export const levelIcon = (level?: number | null): string | undefined => ICONS[(level ?? 0) - 1];

/** How far the score has come, in five parts, with the stars that it has brought. */
export function displayScore(points: number, level: number): Html {
  return html`<div
      class="entity-gauge"
      style="--share: ${(points / MOST_POINTS) * 100}%"
      role="meter"
      aria-label="${t('main:entity.completeness.title')}"
      aria-valuemin="0"
      aria-valuemax="${MOST_POINTS}"
      aria-valuenow="${points}"
    ></div>
    <div class="entity-levels">
      ${ICONS.map(
        (icon, index) =>
          html`<span class="${level > index && 'entity-levels__reached'}" title="${index + 1}"
            ><i class="icon-${icon}"></i> ${t('main:entity.completeness.level', { level: index + 1 })}</span
          >`,
      )}
    </div>`;
}
