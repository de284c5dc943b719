/*
 * Keeps the shared list of newsletter templates and runs the dialogs and requests that change it.
 * The store's own saves and deletions go to the server first and touch the list after the answer,
 * so a refused request leaves it as it was. Changes assign a new array, because `shallowRef`
 * doesn't notice changes within the old one. The helpers beside the store tell failures, ask for
 * confirmation and ask for a name.
 */
import { defineStore } from 'pinia';
import { shallowRef, type Ref } from 'vue';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import openComponentDialog from '@/ui/core/component-dialog';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { tellSignedOut } from '@/lib/quietly';
import { reasonOf } from '@/lib/server';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { holdFor } from '@/ui/core/hold';
import { notePlace } from '@/ui/core/refusals';
import confirmed from '@/ui/Dialog/confirmed';
import {
  copyLayout,
  copyStyles,
  defaultTemplateId,
  standardLayout,
  type NewsletterModel,
  type TemplateBody,
} from '@/corvex/helpers/newsletter-model';
import { useNewsletterTemplatesRequests } from './newsletter-templates-requests';

const loadRenameDialog = lazy(
  () => import('@/corvex/components/newsletter-models-manager/RenameNewsletterModelDialog.vue'),
);

interface Naming {
  id: Id;
  name: string;
}

/**
 * The general text stands in only when there is neither a reason nor a subject. With both, the
 * message has two lines; with a subject alone, it is just that. A failure that `tellSignedOut`
 * takes care of gets no message here.
 */
export function notifyGenericError(failure: unknown, subject = ''): void {
  if (tellSignedOut(failure)) return;
  const reason = reasonOf(failure) || (!subject && t('korvane:newsletter-wizard.models-manager.failed'));
  SnackBarModule().error([subject, reason].filter(Boolean).join('\n'));
}

/** Tells a failure where the user has asked for the change. */
export async function told<T>(request: Promise<T>): Promise<T> {
  // Called before the wait, so that it belongs to the moment of the request rather than to that of
  // the failure.
  const tell = notePlace();
  try {
    return await request;
  } catch (failure) {
    tell(failure, t('korvane:newsletter-wizard.models-manager.failed'));
    throw failure;
  }
}

/** Asks twice when newsletters would lose their template. */
export async function confirmDeletion(models: { usageCount?: number }[], defaultTemplateName: string) {
  // A missing count adds nothing. Two templates used by 3 and 0 newsletters give 3, so the texts
  // with `many-` are taken, and the second question follows if the first is agreed to.
  const usageCount = models.reduce((sum, model) => sum + (model.usageCount ?? 0), 0);
  const values = { count: models.length, usageCount, defaultTemplateName };
  const infix = models.length > 1 ? 'many-' : '';
  const text = (ending: string) =>
    t(`korvane:newsletter-wizard.template-delete-dialog-${infix}${ending}`, values);
  const ask = (message: string) =>
    confirmed({ title: text('title'), message: text(message), confirmLabel: t('main:dialog.delete') });
  if (usageCount === 0) return ask('message');
  return (await ask('message-has-newsletters')) && ask('message-has-newsletters-confirm-again');
}

/** With `save`, the dialog stays until that is done, and whoever is refused can mend the name. */
async function requestRenameModel(
  model: Pick<NewsletterModel, 'id' | 'name'>,
  copy?: boolean,
  save?: (naming: Naming) => Promise<unknown>,
): Promise<Naming> {
  const dialog = await loadRenameDialog();
  const name = await new Promise<string>((resolve) => {
    const saveName = save && ((text: string) => save({ id: model.id!, name: text }));
    openComponentDialog(dialog, { newsletterModel: model, copy: copy === true, save: saveName })
      .onOk((answer: { name: string }) => resolve(answer.name))
      .onCancel(() => resolve(''));
  });
  // Cancelling resolves to an empty name, so it ends in the same rejection as an empty answer, and
  // a caller's next steps don't run.
  if (!name) throw new Error('No name was given');
  return { id: model.id!, name };
}

const createModel = (): NewsletterModel => ({
  name: '',
  font: 0,
  skin: 0,
  layout: standardLayout(),
  version: '9_3',
  inlineChanges: {},
});

/**
 * Leaves out the id, so that the editor saves the result as a new record. `createdFrom` keeps the
 * first origin: a copy of template 12 that itself came from 5 records 5, and if 12 came from none,
 * the copy records '12'.
 */
function createModelFrom(source: NewsletterModel): NewsletterModel {
  const { name, skin, font, layout, version, sourceCode } = source;
  return {
    name,
    skin,
    font,
    layout: layout && copyLayout(layout),
    inlineChanges: copyStyles(source.inlineChanges),
    version,
    sourceCode,
    createdFrom: source.createdFrom || source.id?.toString(),
  };
}

/**
 * The list of templates, and all that changes it. A request that fails is told, and rejects; the refusal of a save is
 * left to its form, which knows the field.
 */
export const useNewsletterTemplatesStore = defineStore('newsletter-templates', () => {
  const requests = useNewsletterTemplatesRequests();
  const newsletterTemplates = shallowRef<NewsletterModel[]>([]);

  // Ids are compared as text, so 7 and '7' find the same template.
  const getModel = (id?: Id) => newsletterTemplates.value.find((model) => String(model.id) === String(id));
  const getDefaultTemplateName = () => getModel(defaultTemplateId())?.name ?? '';

  /** Its failure is left to the screen that waits for the list. */
  async function loadModels(): Promise<void> {
    newsletterTemplates.value = await requests.fetchNewsletterModels();
  }

  // A known template keeps its place and a new one goes to the end. `with` answers a copy of the
  // array, which is what makes watchers see the change.
  function addOrPatchModelInCollection(model: NewsletterModel): void {
    const list = newsletterTemplates.value;
    const index = list.findIndex(({ id }) => id === model.id);
    newsletterTemplates.value = index < 0 ? [...list, model] : list.with(index, model);
  }

  function removeModelsInCollection(ids: Id[]): void {
    const gone = new Set(ids.map(String));
    newsletterTemplates.value = newsletterTemplates.value.filter(({ id }) => !gone.has(String(id)));
  }

  // The list and the ref get the same object, so the current template and its entry agree after a
  // save. If the request rejects, neither changes.
  async function keep(request: Promise<NewsletterModel>, currentRef?: Ref<NewsletterModel | undefined>) {
    const model = await request;
    addOrPatchModelInCollection(model);
    if (currentRef) currentRef.value = model;
    return model;
  }

  async function deleteNewsletterModel(id: Id): Promise<Id> {
    await told(requests.deleteNewsletterModel(id));
    removeModelsInCollection([id]);
    return id;
  }

  // One id takes the plain delete request and is handed back. Several go out in one request, and
  // those that the server returns are taken off the list.
  async function deleteNewsletterModels(ids: Id[]): Promise<Id | undefined> {
    if (ids.length === 1) return deleteNewsletterModel(ids[0]!);
    removeModelsInCollection(await told(requests.deleteNewsletterModels(ids)));
    return undefined;
  }

  /** `held` can't be used while they are being deleted. */
  async function deleteWhenConfirmed(ids: Id[], held: HTMLElement[]): Promise<Id[]> {
    // Templates that aren't in the list count as unused in the question.
    const models = ids.map((id) => getModel(id) ?? {});
    if (!(await confirmDeletion(models, getDefaultTemplateName()))) throw new Error('Not confirmed');
    await whileLoading(holdFor(deleteNewsletterModels(ids), held));
    return ids;
  }

  async function duplicateModel(naming: Naming): Promise<NewsletterModel> {
    const model = await keep(told(requests.duplicateModel(naming)));
    SnackBarModule().success(t('korvane:newsletter-wizard.models-manager.actions.confirm-duplicate'));
    return model;
  }

  return {
    newsletterTemplates,
    getModel,
    getDefaultTemplateName,
    loadModels,
    fetchSourceCode: (id: Id) => told(requests.fetchSourceCode(id)),
    addOrPatchModelInCollection,
    removeModelsInCollection,
    createModel,
    createModelFrom,
    createNewsletterModel: (body: TemplateBody, currentRef?: Ref<NewsletterModel | undefined>) =>
      keep(requests.createNewsletterModel(body), currentRef),
    updateNewsletterModel: (body: TemplateBody, currentRef?: Ref<NewsletterModel | undefined>) =>
      keep(requests.updateNewsletterModel(body), currentRef),
    deleteNewsletterModel,
    deleteNewsletterModels,
    // An empty selection asks nothing, and the answer is then undefined rather than a promise.
    requestDeleteNewsletterModels: (ids: Id[], held: HTMLElement[] = []) =>
      ids.length > 0 ? deleteWhenConfirmed(ids, held) : undefined,
    requestRenameModel,
    requestDuplicateModel: (
      model: Pick<NewsletterModel, 'id' | 'name'>,
      save?: (naming: Naming) => Promise<unknown>,
    ) => requestRenameModel(model, true, save),
    duplicateModel,
  };
});
