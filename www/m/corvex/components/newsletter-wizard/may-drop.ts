import confirmed from '@/ui/Dialog/confirmed';
import { t } from '@/lib/i18n';
import type { default as Form, Values } from '@/ui/form/form.view';

/** Asks before a form within an editor closes with what the user wrote in it: a text may be an hour of work. */
export async function mayDrop(form: Form, untouched: Values): Promise<boolean> {
  if (JSON.stringify(form.getValue()) === JSON.stringify(untouched)) return true;
  const text = (name: string) => t(`korvane:newsletter-wizard.models-manager.actions.cancel-edition${name}`);
  return confirmed({ title: text(''), message: text('-confirm-msg'), confirmLabel: text('-confirm') });
}

/** Asks before a template's source takes the place of what the user wrote; the title names that template. */
export const mayReplaceSource = (title: string, signal?: AbortSignal): Promise<boolean> =>
  confirmed({
    title,
    message: t('main:unsaved-input.message'),
    confirmLabel: t('korvane:newsletter-wizard.models-manager.code.replace'),
    cancelLabel: t('main:unsaved-input.stay'),
    signal,
  });
