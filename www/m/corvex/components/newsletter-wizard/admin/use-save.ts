import { ref } from 'vue';
import { Consts } from '@/consts';
import { unsavedContent } from '@/corvex/helpers/give-basket';
import {
  BASKET_FREQUENCY,
  findMissingRecipients,
  forcedFrequency,
  isBasketMode,
  isBesideSchedule,
  sendingCode,
  valuesToSave,
} from '@/corvex/helpers/newsletter-modes';
import type { SendingOptions } from '@/corvex/models/newsletter.model';
import { violationsOf, type Violation } from '@/lib/server';
import { useNewslettersAdmin } from '@/corvex/state-modules/newsletters-admin';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { Opening } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

export type SaveAction = 'save' | 'test' | 'send';

interface Page {
  /** The documents of an instant mail. */
  docList: string[];
  getFieldNames(): string[];
  validateCurrentForm(): Promise<boolean>;
  showViolations(violations: Violation[]): Promise<void>;
  /** Keeps what was entered as it is meanwhile: the page closes afterwards. */
  hold<T>(saving: Promise<T>): Promise<T>;
  onSaved(): void;
  exitEdition(): void;
}

/** Saves, tests or sends the open newsletter. After any failure the page stays, with all that was entered. */
export function useSave(page: Page) {
  const admin = useNewslettersAdmin();
  const running = ref<SaveAction>();
  const isInstant = () => admin.newsletterMode === Consts.NEWSLETTER_MODE_INSTANT;

  function onValidate(): void {
    const name = isInstant() ? Consts.NEWSLETTER_MODE_INSTANT : admin.newsletter!.get('name');
    admin.updateModel({ data: { name } });
  }

  function getDataToSave(fieldNames: string[], opening: Opening): Record<string, unknown> {
    const mode = admin.newsletterMode;
    const isByHand = mode === Consts.NEWSLETTER_MODE_BASKET && !isBesideSchedule(admin.newsletter!);
    const frequency = isByHand ? BASKET_FREQUENCY : forcedFrequency(mode);
    const data = valuesToSave(admin.newsletter!, fieldNames);
    const changes = admin.newsletter!.isNew() ? data : opening.changesIn(data);
    return { ...changes, ...(frequency && { frequency }) };
  }

  async function onValidateSuccess(): Promise<void> {
    const saved = admin.savedNewsletter!;
    if (saved.get('basket')) admin.updateModel({ data: { basket_name: saved.get('name') } });
    else if (isBasketMode(saved.get('frequency'), admin.newsletterMode))
      await admin.createBasketFromNewsletter();
  }

  const getCustomSuccessData = (action: SaveAction): SendingOptions => ({
    mustSendmail: action !== 'save',
    testMode: action === 'test',
    besideSchedule: isBesideSchedule(admin.newsletter!),
    ...(isInstant() && { sendInstantMail: true, docList: page.docList }),
  });

  async function store(action: SaveAction): Promise<void> {
    const testMode = action === 'test';
    const fieldNames = page.getFieldNames();
    const opening = new Opening(valuesToSave(admin.opened!, fieldNames));
    const data = getDataToSave(fieldNames, opening);
    if (testMode)
      Object.assign(data, unsavedContent(page.docList, admin.basket), {
        frequency: sendingCode(admin.newsletter!),
      });
    ventChannel.trigger(Events.SHOW_LOADER);
    try {
      await admin.updateNewsletter({ data, opening, testMode });
      // A test has kept nothing that a basket could belong to.
      if (!testMode) await onValidateSuccess();
    } finally {
      ventChannel.trigger(Events.HIDE_LOADER);
    }
  }

  async function run(action: SaveAction): Promise<void> {
    onValidate();
    if (!(await page.validateCurrentForm())) return;
    const missing = action === 'send' ? findMissingRecipients(admin.newsletter!) : [];
    if (missing.length > 0) return page.showViolations(missing);
    await (action === 'test' ? store(action) : page.hold(store(action)));
    if (action !== 'test') page.onSaved();
    const customOptions = getCustomSuccessData(action);
    admin.newsletter!.set({ customOptions });
    if (action === 'send') {
      await page.hold(admin.savedNewsletter!.set({ customOptions }).sendMail());
      admin.setLoaded(false);
    }
    const done = { save: 'saved', test: 'test-sent', send: 'sent' }[action];
    SnackBarModule().success(t(`korvane:newsletter-wizard.admin.${done}`));
    if (action !== 'test') page.exitEdition();
  }

  async function save(action: SaveAction): Promise<void> {
    if (running.value) return;
    running.value = action;
    try {
      await run(action);
    } catch (failure) {
      // Any other failure the stores have told.
      await page.showViolations(violationsOf(failure));
    } finally {
      running.value = undefined;
    }
  }

  return { running, save };
}
