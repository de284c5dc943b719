/*
 * Shows one heading of a summary with its buttons, and holds the model behind it. The model keeps
 * the own name apart from the label that replaces it, so a heading can be renamed before its name
 * is loaded. Every model change rewrites just the texts of the row.
 */
import { openDialog } from '@/corvex/helpers/model-dialogs';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Model, View } from '@/lib/mvc';
import Form from '@/ui/form/form.view';
import { actionButton } from '@/corvex/components/newsletter-wizard/pieces';

interface SummaryItemAttributes {
  /** Of the section or hashtag. */
  id?: number;
  /** Its own name, once that is known. */
  name?: string;
  /** What the summary calls it instead. */
  label?: string;
}

/** One heading of a summary. */
export class SummaryItem extends Model<SummaryItemAttributes> {
  getOverridenLabel(): string | undefined {
    return this.get('label');
  }

  /**
   * The ellipsis stands in until the name has been loaded.
   */
  getOriginalLabel(): string {
    return this.get('name') ?? '…';
  }
}

export interface SummaryRowOptions {
  icon: string;
  /** The key of the title of the dialog that asks for a label. */
  dialogTitle: string;
  /** The closing group, which can only be given another name. */
  isFixed?: boolean;
}

export default class SummaryRow extends View<SummaryRowOptions, SummaryItem> {
  tagName() {
    return this.options.isFixed ? 'div' : 'li';
  }

  className() {
    return 'summary-row';
  }

  events() {
    return {
      'click [data-action="edit"]': 'onEdit',
      'click [data-action="remove"]': 'onRemove',
      dblclick: 'onEdit',
    };
  }

  modelEvents() {
    return { change: 'showLabels' };
  }

  template() {
    const { icon, isFixed } = this.options;
    return html`<i class="icon icon-${icon}" aria-hidden="true"></i>
      <span class="summary-row__labels"><span></span> <small></small></span>
      ${actionButton('edit', 'pencil', t('main:newsletter.form.action.rename'))}
      ${
        !isFixed && [
          actionButton('remove', 'trash', t('main:newsletter.form.action.remove')),
          actionButton('move', 'drag-handle', t('korvane:newsletter-wizard.move'), 'handler'),
        ]
      }`;
  }

  onRender() {
    this.showLabels();
  }

  /**
   * With the name 'Sports' and the label 'News', the row reads 'News' with a small 'Sports' beside
   * it. Without a label it reads 'Sports' and the small text is hidden.
   */
  showLabels(): void {
    const [own, other] = [this.model.getOriginalLabel(), this.model.getOverridenLabel()];
    this.$('.summary-row__labels > span').text(other || own);
    this.$('small').text(own).prop('hidden', !other);
  }

  /**
   * An ordinary heading without a label starts with an empty field, the closing group with its own
   * name. Input is trimmed, so '  ' becomes an empty label and the row shows the own name again.
   */
  onEdit() {
    const { model, options } = this;
    const label = model.getOverridenLabel() || (options.isFixed ? model.getOriginalLabel() : '');
    const form = new Form({ schema: { label: { title: 'korvane:topic-wizard.name' } }, data: { label } });
    const dialog = openDialog({
      title: t(options.dialogTitle),
      confirmLabel: t('main:common.validate'),
      childView: form,
      maxWidth: 480,
      onConfirm: () => void model.set({ label: ((form.getValue('label') as string | null) ?? '').trim() }),
    });
    // Submitting the form goes through the dialog's confirmation, so both ways store the label in
    // `onConfirm`.
    this.listenTo(form, 'submit', () => dialog.confirm());
  }

  onRemove() {
    this.model.collection?.remove(this.model);
  }
}
