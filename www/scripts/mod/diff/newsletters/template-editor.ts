/*
 * Lets users write the source of a newsletter template and look at its preview. The textarea of
 * the server's form holds the text: the code editor, which is loaded after the form shows, writes
 * its changes back there, so preview and saving read the same field with or without it. Choosing a
 * starting template replaces that text, after a question if the user has changed it. A successful
 * save selects the template in the calling form and then tells the caller.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { createQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { showFieldProblem, showInformDialog } from '@classic/dialogs/messages';
import { ask, change, fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure, isAborted } from '@classic/shell/io/failure';
import type { Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { one } from '@classic/shell/nodes';
import { openWindow } from '@classic/shell/windows';
import type { CodeEditor } from '@/corvex/components/code-editor/code-editor';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';

const loadCodeEditor = lazy(() => import('@/corvex/components/code-editor/code-editor'));
const loadQuestions = lazy(() => import('@/corvex/components/newsletter-wizard/may-drop'));

type Template = { tpl_name: string; tpl_content: string };

declare module '@classic/shell/io/ask' {
  interface Actions {
    'diff.addTpl': { fields: Template & { tpl_id: Id } };
    /** `opened` is what the page drew the form with, if it says so. */
    'diff.updateTpl': { fields: Template & { tpl_id: Id; opened?: string } };
    'diff.get_tpl_content': { fields: { section: string; tpl_id: Id } };
  }
}

/** The form from which the editor is opened. */
interface CallerDialog {
  load_template?(): void;
}

/** Users write templates: in the window they stand in a frame that runs nothing. */
async function showPreview(fields: Fields): Promise<void> {
  // Opened before the first `await`, while the browser still counts the user's press.
  const preview = openWindow({ width: 800, height: 600, name: 'template_preview' });
  try {
    const answer = await fetchAnswer('mod.php', {
      mod: 'diff',
      section: 'newsletters',
      action: 'preview_tpl',
      ...fields,
    });
    // The user may have closed the window during the request, or the browser may have blocked it.
    if (!preview || preview.closed) return;
    const frame = preview.document.createElement('iframe');
    // Without `allow-scripts` no script runs, and links may still open windows of their own. It is
    // set before the frame joins the page, since a sandbox takes effect only when the frame loads.
    frame.setAttribute('sandbox', 'allow-popups allow-popups-to-escape-sandbox');
    frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; border: 0';
    preview.document.title = frame.title = T('tpl_preview');
    frame.srcdoc = answer.html ?? '';
    preview.document.body.replaceChildren(frame);
  } catch (error) {
    preview?.close();
    showInformDialog(
      html`<p>FAILURE</p>
        <p>${describeFailure(error)}</p>`,
    );
  }
}

/**
 * Previews what the server has stored under the id, whereas the editor's own button sends the text
 * as it is being written.
 */
export function showTemplatePreview(tpl_id: Id, title: string): void {
  void showPreview({ tpl_id, newsletter_title: title });
}

/** Makes a stored template the choice of the calling form. */
function choose(id: string, name: string): void {
  const select = one<HTMLSelectElement>('select[name="_CF_template_source"]');
  if (!select) return;
  // A known id keeps its option and only gets the new name; an unknown one gets an option at the
  // end.
  const option =
    [...select.options].find(({ value }) => value === id) ?? select.appendChild(new Option('', id));
  option.text = name;
  select.value = id;
}

/** The dialog in which the source of a newsletter template is written. */
class TemplateEditor {
  readonly dialog: DialogForm;
  /**
   * Undefined until the code editor has loaded, and for good if that fails.
   */
  private code?: CodeEditor;
  /** What the user hasn't written himself. */
  private given = '';

  constructor(
    private readonly id: Id,
    private readonly caller?: CallerDialog | null,
  ) {
    const path = `mod.php?mod=diff&section=newsletters&action=show_tpl_editor&tpl_id=${encodeURIComponent(id)}`;
    this.dialog = createQIVDialog(path, () => this.save(), 'tpl_editor_dialog', htmlLabel('tpl_editor'), {
      modal: true,
      validateLabel: htmlLabel('main_save'),
    });
    this.dialog.onRendering = () => this.wire();
  }

  private find<Found extends HTMLElement>(selector: string): Found | null {
    return this.dialog.getBody().querySelector<Found>(selector);
  }

  /**
   * Looked up at each use. The server's form has to contain this field, as nothing here works
   * without it.
   */
  private get area(): HTMLTextAreaElement {
    return this.find('[name="template_content"]')!;
  }

  private read(): Template {
    const name = this.find<HTMLInputElement>('#template_name_input')!;
    return { tpl_name: name.value.trim(), tpl_content: this.area.value };
  }

  private wire(): void {
    // Taken before anything can change the field, as `startFrom` compares with it to see whether
    // the user has written something.
    this.given = this.area.value;
    const start = this.find<HTMLSelectElement>('#template_from_select_item');
    start?.addEventListener('change', () => start.value && void this.startFrom(start));
    this.find('#tpl_editor_show_preview')?.addEventListener('click', () => void showPreview(this.read()));
    // Without it, the plain field serves.
    this.addCodeEditor().catch(console.error);
  }

  private async addCodeEditor(): Promise<void> {
    const [create] = await Promise.all([loadCodeEditor(), whenStarted()]);
    const { area, dialog } = this;
    // The dialog may have been closed during the loading, and nothing would destroy an editor made
    // after that.
    if (dialog.owner.hasEnded) return;
    const focused = document.activeElement;
    const code = (this.code = create(area, (text) => (area.value = text)));
    // Gives the focus back if creating the editor took it from another field. If it was in the
    // textarea, it stays where the new editor puts it.
    if (focused instanceof HTMLElement && focused !== area) focused.focus();
    dialog.owner.onEnd(() => code.destroy());
  }

  private async startFrom(select: HTMLSelectElement): Promise<void> {
    const { value: tpl_id } = select;
    const { signal } = this.dialog.owner;
    try {
      const answer = await ask('diff.get_tpl_content', { section: 'newsletters', tpl_id }, { signal });
      // Another template was chosen during the request, and the call for that one fills the field.
      if (select.value !== tpl_id) return;
      if (answer.respType !== 'OK') throw new Error('There is no such template');
      // Text that still equals `given` is replaced without a question. With "A" given and "AB" in
      // the field, the user is asked first.
      if (this.area.value !== this.given && !(await this.mayReplace(select))) {
        select.value = '';
        return;
      }
      // A textarea turns "a\r\nb" into "a\nb". If `given` kept the raw answer, untouched text
      // would look edited.
      this.area.value = answer.html ?? '';
      // The field has line breaks of its own.
      this.given = this.area.value;
      // Assigning the textarea's value doesn't reach the code editor, which would go on showing
      // the old source.
      this.code?.setText(this.given);
    } catch (error) {
      // Closing the dialog aborts the request, and a choice that has been replaced has nothing to
      // report.
      if (isAborted(error) || select.value !== tpl_id) return;
      // So that it can be chosen again.
      select.value = '';
      showInformDialog(htmlLabel('template_cant_be_loaded'));
    }
  }

  private async mayReplace({ selectedOptions }: HTMLSelectElement): Promise<boolean> {
    const [{ mayReplaceSource }] = await Promise.all([loadQuestions(), whenStarted()]);
    return mayReplaceSource(selectedOptions[0]!.text, this.dialog.owner.signal);
  }

  private async save(): Promise<boolean> {
    const template = this.read();
    if (!template.tpl_name) {
      showFieldProblem(htmlLabel('unamed_template'), this.find('#template_name_input'));
      return false;
    }
    // Its newsletters would go out without their articles.
    if (!template.tpl_content.trim()) {
      await whenStarted();
      // Once the code editor is there, the user writes in its `.cm-content`, so the message
      // belongs there.
      const source = this.find('.cm-content') ?? this.area;
      showFieldProblem(t('korvane:newsletter-wizard.models-manager.source-required'), source);
      return false;
    }
    // The id may come as a number or as a text, so 0 and "0" both mean a new template.
    const isNew = String(this.id) === '0';
    const refusal = htmlLabel('cant_save_template');
    try {
      const opened = this.find<HTMLInputElement>('[name="opened"]')?.value;
      const answer = isNew
        ? await change('diff.addTpl', { tpl_id: this.id, ...template })
        : await change('diff.updateTpl', { tpl_id: this.id, ...template, ...(opened && { opened }) });
      if (answer.respType !== 'OK') {
        showInformDialog(refusal);
        return false;
      }
      // For a new template the answer's `html` is its id: with "42" there, option "42" is selected
      // under the name just typed.
      choose(String(isNew ? answer.html : this.id), template.tpl_name);
    } catch (error) {
      showInformDialog(
        html`<p>${refusal}</p>
          <p>${describeFailure(error)}</p>`,
      );
      return false;
    }
    // Follows `choose`, so the caller finds the saved template selected. Outside the `try`, an
    // error in it isn't reported as a failed save.
    this.caller?.load_template?.();
    return true;
  }
}

/** The id 0 makes a new template. While the editor is open, nothing happens. */
export function createTplEditor(tpl_id: Id, callerDialog?: CallerDialog | null): void {
  new TemplateEditor(tpl_id, callerDialog).dialog.initAndShow();
}
