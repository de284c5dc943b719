import InputGuard from '@/ui/core/input-guard';
import { completeAddress } from './addresses';
import type { Jodit } from './jodit';

/** In that of a picture. */
const ADDRESS = 'input:is([class*="__imageLink"], [class*="__imageSrc"])[type="text"]';
/** "Apply" and "Delete" of a picture; "Insert", which Enter presses too, and "Unlink" of a link. */
const ENDING_BUTTONS =
  '.jodit-ui-button_ok, .jodit-ui-button_bin, .jodit-ui-button_insert, .jodit-ui-button_unlink';

type ToolDialog = ReturnType<Jodit['dlg']>;

interface Hooks {
  onOpen(dialog: ToolDialog): void;
  onClose(dialog: ToolDialog): void;
}

/** Keeps what is typed in the library's dialogs: a picture's description, its link and more. */
export function guardDialogs(jodit: Jodit, hooks: Hooks): void {
  const makeDialog = jodit.dlg.bind(jodit);
  jodit.dlg = (options) => {
    const dialog = makeDialog(options);
    guardDialog(jodit, dialog, hooks);
    return dialog;
  };
}

function guardDialog(jodit: Jodit, dialog: ToolDialog, { onOpen, onClose }: Hooks): void {
  const { container } = dialog;
  let guard: InputGuard;
  container.addEventListener(
    'change',
    ({ target }) => {
      const field = target as HTMLInputElement;
      if (field.matches(ADDRESS)) field.value = completeAddress(field.value.trim());
    },
    { capture: true },
  );
  // The library closes it in the same way, whether what was typed there counts or not.
  container.addEventListener(
    'click',
    ({ target }) => {
      if ((target as Element).closest(ENDING_BUTTONS)) guard.noteSave();
    },
    { capture: true },
  );
  dialog.e
    .on('afterOpen', () => {
      guard = new InputGuard(container);
      onOpen(dialog);
    })
    .on(dialog, 'beforeClose', () => {
      if (!guard.isAtStake()) return undefined;
      guard.leave(() => dialog.close());
      return false;
    })
    .on(dialog, 'afterClose', () => {
      guard.destroy();
      onClose(dialog);
      setTimeout(() => leavePicture(jodit));
    });
}

/** The library leaves the picture selected, and the next letter would take its place. */
function leavePicture({ isDestructed, selection }: Jodit): void {
  const picture = isDestructed ? null : selection.current();
  if (picture?.nodeName === 'IMG')
    selection.setCursorAfter((picture as Element).closest<HTMLElement>('a') ?? picture);
}
