import type { TOOLS } from '@classic/shell/tools';
import { Events } from '@/events';
import { loadClassicUnit, loadQivClassic } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { openLate } from '@/lib/navigation/leaving';
import { ServerFailure } from '@/lib/server';
import { mainChannel, ventChannel } from '@/message-channels';
import type Widget from './widget.model';

type Values = Record<string, string | false>;

/** Opens the form of a classic widget, which the platform draws. */
export async function openClassicForm(widget: Widget): Promise<void> {
  const loading = Promise.all([loadQivClassic(), loadClassicUnit('qivDialog')]);
  await openLate(loading, ([Qiv, dialogs]) => {
    function validate(): boolean | Promise<boolean> {
      // Enter in a list of sources chooses one of them.
      if (widget.get('type') === 'MyPageDiff' && document.activeElement?.id.startsWith('bouquet_list'))
        return false;
      if (window.HT_DynamicList?.checkAllList('#edit_form') === false) return false;
      const values = Qiv.getIOTOOLS().parseQueryString(dialogs.getEditFormParams()) ?? {};
      const wrong = findWrongDate(values, Qiv.TOOLS);
      if (!wrong) return save(widget, values);
      const field = dialog.getBody().querySelector<HTMLElement>(`[name="${wrong.name}"]`);
      dialog.showProblem(html`${Qiv.T(wrong.problem)}`, field);
      return false;
    }
    const dialogId = `widgetEditDialog_${widget.id}`;
    const path = `ajax.php?mod=space&action=ag_showEditBoxDialog&boxId=Box_${widget.id}`;
    const validateLabel = html`${t('main:widget-content.save')}`;
    const dialog = dialogs.createQIVDialogTabbed(path, validate, dialogId, { modal: true, validateLabel });
    dialog.set('label', html`${t('main:widget.edit-title', { name: widget.get('name') })}`);
    dialog.initAndShow();
    widget.onRenderEditDialog(dialogId);
  });
}

/** The form of an analysis viewer has pickers that depend on each other. */
export async function wireAnalysisForm(widget: Widget, dialogId: string): Promise<void> {
  const { qivMyNlyzViewer } = await loadClassicUnit('qivSpaceNLYZ');
  qivMyNlyzViewer.wireWhenOpen(widget.id!, dialogId);
}

/** The first field for which a period can't be sent, and the key of what to say about it. */
export function findWrongDate(
  values: Values,
  { isValidDate, isReversed }: Pick<typeof TOOLS, 'isValidDate' | 'isReversed'>,
): { name: string; problem: string } | undefined {
  const suffix = 'from_dt_rg' in values ? 'dt_rg' : 'age';
  const [from, to, age] = ['from', 'to', 'age'].map((end) => String(values[`${end}_${suffix}`] ?? ''));
  const wrong =
    (!isValidDate(from!) && 'from') || (!isValidDate(to!) && 'to') || (!/^\d*$/.test(age!) && 'age');
  if (wrong) return { name: `${wrong}_${suffix}`, problem: 'space_error_invalid_date' };
  return isReversed(from!, to!)
    ? { name: `to_${suffix}`, problem: 'space_error_reversed_period' }
    : undefined;
}

/** Answers true once the platform has accepted; the dialog tells of a failure, at the field that is to blame. */
function save(widget: Widget, data: Values): Promise<boolean> {
  ventChannel.trigger(Events.WIDGET_REFRESH_START, widget.id!);
  const saving = mainChannel
    .request('store:widget:update', {
      model: widget,
      data,
      error: (_widget, _response, event) => event.preventDefault(),
    })
    .always(() => void ventChannel.trigger(Events.WIDGET_REFRESH_DONE, widget.id!))
    .done(() => widget.onAfterConfiguration());
  return new Promise((resolve, reject) => {
    saving.done(() => resolve(true)).fail((_widget, response) => reject(new ServerFailure(response)));
  });
}
