/*
 * Builds the wizard's form for a topic's columns, their widths, its colour and its chart template.
 * The number of columns governs the widths on offer: at render, and at each click on a number, the
 * options are rebuilt and the chosen width is checked against them. The template's theme name is
 * copied to its field as an attribute, at render and whenever the model changes.
 */
import { getCheckedTemplateName } from '@/corvex/components/charts/chart-kit-theme';
import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { getVelquorUrl } from '@/lib/helpers-urls';
import ChoiceEditor from '@/ui/form/choices';
import '@/ui/form/editors/button-modal.editor';
import '@/ui/form/editors/color-picker.editor';
import type { Schema } from '@/ui/form/schema';
import { checkDisposition } from '@/fenwold/harrowby/components/dashboard-viewer/layouts';

/**
 * The picture's alt text is empty because the label beside it already says the same.
 */
const pictured = (value: number, picture: string, label: string) => ({
  value,
  labelHTML: html`<img src="${safeUrl(getVelquorUrl(`corvex/assets/img/${picture}.svg`))}" alt="" />
    <span>${label}</span>`,
});

/** The ways in which that many columns can share the width. */
function dispositions(areasNumber: number) {
  // A single column has nothing to share, so its one choice needs no picture; the field is hidden
  // then anyway.
  if (areasNumber === 1) return [{ value: 1, label: '' }];
  const picture = areasNumber === 2 ? 'two_column' : 'three_column';
  // A value suits if checkDisposition gives it back unchanged. With 2 columns, a value that it
  // turns into another is left out, and value 3, if it is kept, gets the picture two_column_3.
  return [1, 2, 3, 4, 5, 6, 7]
    .filter((value) => checkDisposition(areasNumber, value) === value)
    .map((value) => pictured(value, `${picture}_${value}`, String(value)));
}

/** How a topic's page is laid out and coloured. */
export default class TopicAppearanceForm extends WizardFormView {
  updateSchema(schema: Schema): Schema {
    return {
      ...schema,
      areasNumber: {
        type: 'ButtonSelect',
        title: 'korvane:topic-wizard.areas-number',
        defaultValue: 2,
        options: [
          pictured(1, 'one_column', t('korvane:topic-wizard.one-column')),
          pictured(2, 'two_column', t('korvane:topic-wizard.two-columns')),
          pictured(3, 'three_column', t('korvane:topic-wizard.three-columns')),
        ],
        // The number comes from the click, so this doesn't depend on the form's value being up to
        // date.
        clickAction: (areasNumber) => this.showDispositions(Number(areasNumber)),
      },
      areasDisposition: {
        type: 'ButtonSelect',
        title: 'korvane:topic-wizard.areas-disposition',
        defaultValue: 1,
        options: [],
      },
      color: { type: 'ColorPicker', title: 'korvane:topic-wizard.color', pickerType: 'select' },
      graphTemplate: {
        type: 'ButtonModal',
        title: 'korvane:topic-wizard.graph-template',
        buttonText: 'main:common.edit',
        titleModal: 'korvane:topic-wizard.graph-template',
        viewModal: lazy(
          () => import('@/fenwold/harrowby/components/topic-wizard/views/modals/graph-template.view'),
        ),
      },
    };
  }

  onRender() {
    // The schema leaves the widths without options, so they are filled in here from the form's
    // current number.
    this.showDispositions(Number(this.getValue('areasNumber')));
    this.showTheme();
    this.listenTo(this.model, 'change:graphTemplate', this.showTheme);
  }

  /** The style sheet writes it before the button. */
  private showTheme(): void {
    // A model without a template passes an empty name, and the checked result is what gets
    // written.
    const theme = getCheckedTemplateName((this.model.get('graphTemplate') as string | undefined) ?? '');
    this.getEditor('graphTemplate')?.el.setAttribute('data-theme', theme);
  }

  private showDispositions(areasNumber: number): void {
    // Read before the options are replaced, so that the user's choice is what gets checked below.
    const chosen = Number(this.getValue('areasDisposition'));
    this.toggleField('areasDisposition', areasNumber !== 1);
    const editor = this.getEditor('areasDisposition');
    // The check also covers a missing editor; the value is still set in that case.
    if (editor instanceof ChoiceEditor) editor.setOptions(dispositions(areasNumber));
    // A width that still suits the new number is kept; otherwise checkDisposition's answer takes
    // its place.
    this.setValue({ areasDisposition: checkDisposition(areasNumber, chosen) });
  }
}
