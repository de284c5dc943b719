import GridCell from '@/corvex/components/grid-generic/cells/grid-cell.view';
import NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { actionButton } from '@/corvex/components/newsletter-wizard/pieces';
import { nameOf, type Design } from './designs';

const ICONS = { duplicate: 'content-copy', edit: 'pencil', delete: 'trash' };
const CHANGES = ['edit', 'delete'] as const;

const actionsOf = (design: Design): (keyof typeof ICONS)[] =>
  design instanceof NewsletterSkin
    ? ['duplicate', ...CHANGES.filter((action) => design.get('permissions')?.[action])]
    : CHANGES.filter((action) => design.userHasPermission(action));

/** What the user may do with a template or a skin. Its list hears the presses. */
export function actionButtons(design: Design): Html {
  const label = (action: string) => t(`korvane:newsletter-wizard.design-${action}`, { name: nameOf(design) });
  return html`<span class="design-list__actions">
    ${actionsOf(design).map((action) => actionButton(action, ICONS[action], label(action)))}
  </span>`;
}

/** The last cell of a template's or a skin's row. */
export default class ActionsView extends GridCell<Design> {
  className() {
    return 'tableCell-action';
  }

  modelEvents() {
    return { 'change:name': 'render' };
  }

  template() {
    return actionButtons(this.model);
  }
}
