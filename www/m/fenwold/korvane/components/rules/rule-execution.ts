import TreeviewDialog from '@/corvex/components/treeview/views/treeview-dialog.view';
import type { TickedSections } from '@/corvex/components/treeview/views/treeview.view';
import type Rule from '@/corvex/models/rule.model';
import type { ExecutionFailure } from '@/corvex/stores/rule.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import { ROOT } from './rule-filters';

function inform(title: string, lines: readonly string[]): void {
  const message = html`${lines.map((line, index) => html`${index > 0 && html`<br />`}${line}`)}`;
  new Dialog({ title, message, cancelButton: false, confirmLabel: t('main:dialog.close') });
}

/** The question before a run; its dialog waits until the server has finished. */
class ExecutionView extends View<{ sections: TickedSections }, Rule> {
  declare parentDialog?: Dialog;

  className() {
    return 'dialog_message';
  }

  template() {
    const names = Object.values(this.options.sections);
    const values = { sections: names.join(', '), count: names.length, name: this.model.get('name') };
    return html`${t('korvane:rules.executeMessage', values)}`;
  }

  onSubmit() {
    // Whoever has closed the dialog meanwhile still learns what became of his documents.
    void mainChannel.request('store:rule:execute', {
      id: this.model.id!,
      sections: Object.keys(this.options.sections),
      success: ({ messages }) => {
        this.parentDialog?.close();
        inform(t('korvane:rules.executeTitleFinished'), messages);
      },
      error: ({ status }: ExecutionFailure) => {
        // The chosen sections stay for another try.
        this.trigger('errors');
        inform(t('korvane:rules.executeTitleError'), [status ?? t('korvane:rules.executeFailed')]);
      },
    });
  }
}

/** Runs a rule on the documents of these sections, once the user has confirmed it. */
function onExecuteRule(rule: Rule, sections: TickedSections): void {
  const title = t('korvane:rules.executeTitle');
  const ids = Object.keys(sections);
  if (ids.length === 0 || ids.includes(ROOT))
    return inform(title, [t('korvane:rules.executeNoSectionError')]);
  new Dialog({
    title,
    childView: new ExecutionView({ model: rule, sections }),
    confirmLabel: t('korvane:rules.execute'),
    waitOnConfirm: true,
    keepOverlay: true,
  });
}

/** Asks on which sections a rule is to run. */
export default function executeRuleDialog(rule: Rule): void {
  new TreeviewDialog({
    values: Object.fromEntries(rule.get('rubriques').map((section) => [section.id!, section.get('name')])),
    title: t('korvane:rules.executeSelectSectionTitle'),
    confirmLabel: t('korvane:rules.executeValidate'),
    keepOverlay: true,
    // The tree's dialog has to close first: it hands the focus back to the button that opened it.
    onCheck: (sections) => queueMicrotask(() => onExecuteRule(rule, sections)),
  });
}
