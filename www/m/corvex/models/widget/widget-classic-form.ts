import { loadScreen } from '@/corvex/helpers/screens';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { mainChannel, ventChannel } from '@/message-channels';
import type Widget from './widget.model';

/** What the form needs of the classic pages. */
interface ClassicPages {
  Qiv: {
    T(key: string): string;
    getY(): { use(unit: string, loaded: () => void): void };
    getIOTOOLS(): { parseQueryString(text: string): Record<string, string> };
    on(event: 'contentready', call: () => void, selector: string): void;
    TOOLS: { isValidDate(text: string): boolean };
  };
  showQIVDialogTabbed(
    path: string,
    onValidate: (this: ClassicDialog) => boolean,
    id: string,
    title: string,
  ): void;
  showInformDialog(text: string): void;
  getEditFormParams(): string;
  createSpaceWidget(type: string, id: Widget['id'], cfg: object): { onRenderEditDialog(): void };
  /** Comes with the forms that have lists. */
  HT_DynamicList?: { checkAllList(form: string): boolean };
}

interface ClassicDialog {
  handleClose(): void;
}

const pages = window as unknown as ClassicPages;

const loadUnit = (unit: string) => new Promise<void>((loaded) => pages.Qiv.getY().use(unit, loaded));

/** Opens the form of a classic widget, which the platform draws. */
export async function openClassicForm(widget: Widget): Promise<void> {
  const loader = await loadScreen<{ loadQivClassic(): unknown }>('qiv_loader');
  if (!loader) return;
  await loader.loadQivClassic();
  await loadUnit('qivSpaceWidget');
  const dialogId = `widgetEditDialog_${widget.id}`;
  pages.showQIVDialogTabbed(
    `ajax.php?mod=space&action=ag_showEditBoxDialog&boxId=Box_${widget.id}`,
    function () {
      const values = readForm(widget);
      if (values) {
        this.handleClose();
        save(widget, values);
      }
      return false;
    },
    dialogId,
    t('main:widget.edit-title', { name: widget.get('name') }),
  );
  widget.onRenderEditDialog(dialogId);
}

/** The values of the form; nothing when the user has to correct some. */
export function readForm(widget: Pick<Widget, 'get'>): Record<string, string> | undefined {
  // Enter in a list of sources chooses one of them.
  const isChoosing = document.activeElement?.id.startsWith('bouquet_list');
  if (widget.get('type') === 'MyPageDiff' && isChoosing) return undefined;
  if (document.querySelector('#edit_form .ht_dynlist') && !pages.HT_DynamicList?.checkAllList('#edit_form')) {
    return undefined;
  }
  const values = pages.Qiv.getIOTOOLS().parseQueryString(pages.getEditFormParams());
  const suffix = 'from_dt_rg' in values ? 'dt_rg' : 'age';
  const [from, to, age] = ['from', 'to', 'age'].map((name) => values[`${name}_${suffix}`]);
  if (from === undefined || to === undefined || age === undefined) return values;
  const { isValidDate } = pages.Qiv.TOOLS;
  if (isValidDate(from) && isValidDate(to) && /^\d*$/.test(age)) return values;
  pages.showInformDialog(pages.Qiv.T('space_error_invalid_date'));
  return undefined;
}

function save(widget: Widget, data: Record<string, string>): void {
  ventChannel.trigger(Events.WIDGET_REFRESH_START, widget.id!);
  mainChannel
    .request('store:widget:update', { model: widget, data })
    .always(() => void ventChannel.trigger(Events.WIDGET_REFRESH_DONE, widget.id!));
}

/** Lets the pickers of an analysis widget's form work, once they are there. */
export async function prepareAnalysisForm({ id }: Widget, dialogId: string): Promise<void> {
  await loadUnit('qivSpaceNLYZ');
  pages.Qiv.on(
    'contentready',
    () => pages.createSpaceWidget('MyNlyzViewer', id, { id }).onRenderEditDialog(),
    `#edit_form #ContainertbV${dialogId}`,
  );
}
