import { phoneBridge } from '@/lib/phone-bridge';
import { I18nService } from './i18n-service';

/** Asks before something that was typed is lost. */
export async function mayDrop(isTyped: boolean): Promise<boolean> {
  const { tr } = I18nService;
  if (!isTyped) return true;
  const chosen = await phoneBridge().showDialog({
    title: tr('unsaved_title'),
    message: tr('unsaved_message'),
    buttons: [tr('unsaved_stay'), tr('unsaved_leave')],
  });
  return chosen === 1;
}
