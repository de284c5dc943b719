/*
 * Lets the user choose whether the table of contents follows sections or hashtags, and edit the
 * headings of either. The two heading lists are views of their own, wrapped as form fields. Each
 * change reads the type and the manual box again and shows just the fields that fit them.
 */
import { t } from '@/lib/i18n';
import '@/ui/form/editors/view-wrapper.editor';
import type { Schema } from '@/ui/form/schema';
import PresentationForm from '@/corvex/components/newsletter-wizard/presentation-form.view';
import SummaryHashtags from './summary-hashtags.view';
import SummarySections from './summary-sections.view';

const TYPE = 'presentation.summary_type';
const MANUAL = 'presentation.manual_summary';
const PARENT_MODE = 'presentation.summary_parent_mode';
const SECTIONS = 'presentation.summary_categories';
const HASHTAGS = 'presentation.summary_hashtags';

/**
 * The form takes its field names from this list, and each one needs an entry under the same key in
 * `schema()`.
 */
export const SUMMARY_FIELDS = [TYPE, MANUAL, PARENT_MODE, SECTIONS, HASHTAGS];

/** How the table of contents groups the articles. */
export default class SummaryForm extends PresentationForm {
  fieldNames() {
    return SUMMARY_FIELDS;
  }

  schema(): Schema {
    return {
      [TYPE]: {
        type: 'ButtonSelect',
        title: 'main:newsletter.form.label.summary-type',
        hint: 'main:newsletter.form.label.summary-type-hint',
        options: {
          section: t('main:newsletter.form.options.summary-type.section'),
          hashtag: t('main:newsletter.form.options.summary-type.hashtag'),
        },
        defaultValue: 'section',
      },
      [MANUAL]: { type: 'MDCCheckbox', title: 'main:newsletter.form.label.manual-summary' },
      [PARENT_MODE]: {
        type: 'MDCCheckbox',
        title: 'main:newsletter.form.label.summary-parent-mode',
        hint: 'main:newsletter.form.label.summary-parent-mode-hint',
      },
      [SECTIONS]: {
        type: 'ViewWrapper',
        childView: SummarySections,
        title: 'main:newsletter.form.label.summary-categories',
      },
      [HASHTAGS]: {
        type: 'ViewWrapper',
        childView: SummaryHashtags,
        title: 'main:newsletter.form.label.summary-hashtags',
      },
    };
  }

  onRender() {
    this.onChange();
  }

  /**
   * An unset type counts as sections, because only 'hashtag' is compared. With 'section' and the
   * manual box ticked, the parent mode and the section list appear; with 'hashtag' they stay
   * hidden even if the box is still ticked, since `isManual` also requires `bySection`.
   */
  onChange() {
    const bySection = this.getValue(TYPE) !== 'hashtag';
    const isManual = bySection && Boolean(this.getValue(MANUAL));
    this.toggleField(MANUAL, bySection);
    this.toggleField(PARENT_MODE, isManual);
    this.toggleField(SECTIONS, isManual);
    this.toggleField(HASHTAGS, !bySection);
  }
}
