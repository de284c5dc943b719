import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { ContributeForm, type GroupNames } from '@classic/space/kinds/conso/contribute-form';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

interface QuestionOptions {
  /** The group that is chosen at first. */
  group?: Id;
  /** Runs once the question is published. */
  callback?(): void;
}

/** The dialog in which a reader asks a group. */
export class QuestionUploader {
  readonly key = 'questionuploader_dialog';
  dialog?: DialogForm;
  contribForm?: ContributeForm;

  constructor(
    readonly groups: GroupNames,
    private readonly options: QuestionOptions = {},
  ) {}

  render(): void {
    const title = htmlLabel('questionuploader_dialog_title');
    this.dialog = createQIVDialog('', () => this.onValidate(), this.key, title, {
      modal: true,
      validateLabel: htmlLabel('conso_publish_action'),
    });
    this.dialog.addClass(this.key);
    this.dialog.onRendering = () => this.fillDialog();
    this.dialog.initAndShow();
  }

  fillDialog(): void {
    const { key, dialog } = this;
    const box = createNode(html`<div id="Box_${key}" class="${key}_container"></div>`);
    showFragment(dialog!.getBody(), box);
    const form = (this.contribForm = new ContributeForm('questionUploader', box, this.groups, 'question'));
    form.types = ['question'];
    form.renderImage();
    form.renderPublication('');
    form.renderTargets(undefined, this.options.group);
    dialog!.updateSizeAndPosition();
    box.querySelector('textarea')!.focus();
  }

  /** The dialog closes once the server has the question; the form announces it. */
  async onValidate(): Promise<boolean> {
    if (!(await this.contribForm!.publish(false))) return false;
    // The form's own message goes with the dialog.
    SnackBarModule().success(T('contributeForm_publish_ok'));
    this.options.callback?.();
    return true;
  }
}
