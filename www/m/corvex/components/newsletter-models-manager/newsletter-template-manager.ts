/*
 * Runs the template editor: it selects a template, makes a copy to edit, applies changes to that
 * copy, fetches previews and saves. During an edition `activeModel` is the copy, otherwise the
 * selected template, and previews, test mails and saves build their body from it. `startEdition`
 * records the opening values, with which `holdsChanges` and the save compare. A successful save
 * puts the server's answer into `currentModel` and ends the edition.
 */
import { defineStore } from 'pinia';
import { computed, ref, shallowRef } from 'vue';
import { t } from '@/lib/i18n';
import { mergeRecord, Opening, type Id } from '@/lib/mvc';
import { reasonOf, violationsOf, type Violation } from '@/lib/server';
import { mayReplace } from '@/ui/core/may-replace';
import confirmed from '@/ui/Dialog/confirmed';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import {
  copyModel,
  defaultTemplateId,
  isCurrentVersion,
  type NewsletterModel,
  type StyleValue,
  type StyleValues,
  type TemplateBody,
} from '@/corvex/helpers/newsletter-model';
import { useNewsletterSkinsStore } from './newsletter-skins';
import { useNewsletterTemplateEditToolItems } from './newsletter-template-edit-tool-items';
import {
  notifyGenericError,
  useNewsletterTemplatesStore,
} from '@/corvex/components/newsletter-model-selector/newsletter-templates';
import { useNewsletterTemplatesRequests } from '@/corvex/components/newsletter-model-selector/newsletter-templates-requests';

/** Skins are older than the subtitles, which look like the footer's title unless a skin says more. */
const SUBTITLES = new Set(['headerSubtitle', 'footerSubtitle']);

/** The template that is looked at, and the copy of it that is edited. */
export const useNewsletterTemplateManager = defineStore('newsletter-template-manager', () => {
  const requests = useNewsletterTemplatesRequests();
  const templates = useNewsletterTemplatesStore();
  const skins = useNewsletterSkinsStore();
  const tools = useNewsletterTemplateEditToolItems();

  const currentModel = shallowRef<NewsletterModel>();
  const formData = shallowRef<NewsletterModel>();
  const inEdition = ref(false);
  const sourceCodeLoading = ref(false);
  const previewHtml = ref('');
  const previewHtmlLoading = ref(false);
  /** Why the preview isn't that of the active template. */
  const previewError = ref('');
  const isSendingMail = ref(false);
  const savingModelLoading = ref(false);
  /** What is done meanwhile would do without the picture. */
  const isSendingPicture = ref(false);
  /** What the server refused of the last save. */
  const violations = shallowRef<Violation[]>([]);
  // Number of the newest preview; an answer to an earlier one is dropped.
  let lastPreview = 0;
  // This and `opened` are set together in `startEdition`: the one finds what has changed, the
  // other is the base when changes are merged.
  let opening = new Opening({});
  /** What the edition began with. */
  let opened: TemplateBody = {};

  const activeModel = computed(() => (inEdition.value ? formData.value : currentModel.value));
  const showCreateModelButton = computed(
    () => !inEdition.value && isCurrentVersion(currentModel.value?.version),
  );

  // The user's own value wins, then the skin's, then for subtitles that of the footer's title:
  // `headerSubtitle` with `textColor` falls back to `skin_footer_title_color`. Only undefined
  // counts as unchanged, so a value of false or an empty text still overrides the skin.
  function styleValue(section: string, field: string): StyleValue | undefined {
    const changed = formData.value?.inlineChanges[section]?.[field];
    if (changed !== undefined) return changed;
    const skin = skins.getModel(formData.value?.skin ?? 0);
    const own = skins.getConfigurationValue(skin, section, field);
    return (
      own ?? (SUBTITLES.has(section) ? skins.getConfigurationValue(skin, 'footerTitle', field) : undefined)
    );
  }

  // Walks every field that the menu knows, not just those on offer. Fields without a value are
  // left out, but their section keeps an entry, even an empty one.
  const styleValues = computed(() => {
    const values: StyleValues = {};
    for (const section of tools.getFieldSectionsKeys()) {
      values[section] = {};
      for (const field of tools.getFieldsKeys(section)) {
        const value = styleValue(section, field);
        if (value !== undefined) values[section][field] = value;
      }
    }
    return values;
  });

  function getPreviewFormData(): TemplateBody | undefined {
    if (!activeModel.value) return undefined;
    const { id, name, skin, font, layout, inlineChanges, createdFrom, sourceCode, version } =
      activeModel.value;
    // `createdFrom` takes the server's name `created_from` here, and the opening values are
    // recorded under that name too.
    return { id, name, skin, font, layout, inlineChanges, created_from: createdFrom, sourceCode, version };
  }

  /** Of several previews under way, only the last one asked for is shown. */
  async function fetchPreview(): Promise<void> {
    const body = getPreviewFormData();
    // Raised even when there is no template, so that an answer still on its way can't fill the
    // emptied preview.
    const turn = ++lastPreview;
    previewHtmlLoading.value = body !== undefined;
    if (!body) {
      previewHtml.value = previewError.value = '';
      return;
    }
    try {
      const { preview = '', availableTools } = await requests.fetchPreview(body);
      // An outdated answer also leaves the loading flag alone, since the newer request is the one
      // to clear it.
      if (turn !== lastPreview) return;
      previewHtml.value = preview;
      previewError.value = '';
      tools.setAvailableTools(availableTools);
    } catch (failure) {
      if (turn !== lastPreview) return;
      previewError.value = reasonOf(failure) || t('korvane:newsletter-wizard.preview-error');
    }
    previewHtmlLoading.value = false;
  }

  // During an edition this sends the unsaved state. A failure is told here and thrown on, so a
  // caller can react but needs no message of its own.
  async function sendTestMail(): Promise<void> {
    const body = getPreviewFormData();
    if (!body) throw new Error('There is no template to send');
    isSendingMail.value = true;
    try {
      await requests.sendTestMail(body);
    } catch (failure) {
      notifyGenericError(failure);
      throw failure;
    } finally {
      isSendingMail.value = false;
    }
  }

  /** Whether the edition would lose something if it ended now. */
  const holdsChanges = () =>
    inEdition.value && Object.keys(opening.changesIn({ ...getPreviewFormData() })).length > 0;

  /** Looks at another template, or at none. */
  function selectModel(id?: Id): void {
    currentModel.value = templates.getModel(id);
    inEdition.value = false;
  }

  async function startEdition(copy: NewsletterModel, sourceId: Id): Promise<void> {
    const chosen = currentModel.value;
    sourceCodeLoading.value = true;
    try {
      // Fetched models come without their source, so it is requested unless the copy already has
      // one.
      const sourceCode = copy.sourceCode ?? (await templates.fetchSourceCode(sourceId));
      // If another template was selected during the wait, the edition doesn't start, and the late
      // source isn't put under the wrong template.
      if (currentModel.value !== chosen) return;
      formData.value = { ...copy, sourceCode };
      violations.value = [];
      inEdition.value = true;
      // Has to come after `formData` and `inEdition` are set, because `getPreviewFormData` reads
      // the active template; earlier it would record the selected one, without the fetched source.
      opened = { ...getPreviewFormData() };
      opening = new Opening({ ...opened });
      tools.initCurrent(formData.value);
    } catch {
      // The list's store has told it.
    } finally {
      sourceCodeLoading.value = false;
    }
  }

  async function editModel(id: Id): Promise<void> {
    // The selection comes first, as `startEdition` compares with it after its wait.
    currentModel.value = templates.getModel(id);
    if (currentModel.value) await startEdition(copyModel(currentModel.value), id);
  }

  async function createModelFromSelection(): Promise<void> {
    const origin = currentModel.value;
    if (origin?.id && showCreateModelButton.value)
      await startEdition(templates.createModelFrom(origin), origin.id);
  }

  /** A new template has the default one's source to begin with. */
  const createBlankModel = () =>
    startEdition(
      { ...templates.createModel(), createdFrom: String(defaultTemplateId()) },
      defaultTemplateId(),
    );

  function changeModel(values: Partial<NewsletterModel>): void {
    if (formData.value) formData.value = { ...formData.value, ...values };
    // A refusal goes as soon as its field is changed, while those of other fields, or without a
    // path, stay.
    violations.value = violations.value.filter(({ propertyPath = '' }) => !(propertyPath in values));
  }

  function changeStyle(section: string, field: string, value: StyleValue): void {
    const styles = formData.value?.inlineChanges;
    // Each level is copied, because the computed values react to a new `formData` object and not
    // to changes within it. The section's other fields are kept.
    changeModel({ inlineChanges: { ...styles, [section]: { ...styles?.[section], [field]: value } } });
  }

  /** Gives a section back to the skin. */
  function resetStyle(section: string): void {
    const { [section]: _changes, ...inlineChanges } = formData.value?.inlineChanges ?? {};
    changeModel({ inlineChanges });
  }

  /** What the user has changed, with what others have changed since in the same styles and layout. */
  async function changesOf(id: Id, body: TemplateBody): Promise<TemplateBody | undefined> {
    const changes: TemplateBody = opening.changesIn({ ...body });
    const { sourceCode, inlineChanges, layout } = changes;
    // A change of other fields, such as the name, goes out without a look at the server's present
    // record.
    if (!(sourceCode ?? inlineChanges ?? layout)) return changes;
    // When it can't be read, the save itself tells what is wrong.
    const present = await requests.fetchNewsletterModel(id).catch(() => undefined);
    // If `mayReplace` answers no, undefined makes `saveCurrentModel` stop before its request, and
    // the edition goes on.
    if (sourceCode && !(await mayReplace({ ...opened }, { sourceCode }, async () => present)))
      return undefined;
    for (const name of ['inlineChanges', 'layout'] as const) {
      const [wanted, there] = [changes[name], present?.[name]];
      // Three states go in: what the user has now, what the edition began with and what the server
      // has. Without the middle one, a change by the user couldn't be told from one by somebody
      // else.
      if (wanted && there)
        Object.assign(changes, { [name]: mergeRecord({ ...wanted }, { ...opened[name] }, { ...there }) });
    }
    return changes;
  }

  /** Answers whether it was saved. If not, the edition goes on with all that was entered. */
  async function saveCurrentModel(): Promise<boolean> {
    const body = getPreviewFormData();
    // A second call while a save is under way answers false at once, so the same edition isn't
    // sent twice.
    if (!body || !inEdition.value || savingModelLoading.value) return false;
    if (!body.sourceCode) {
      SnackBarModule().error(t('korvane:newsletter-wizard.models-manager.source-required'));
      return false;
    }
    savingModelLoading.value = true;
    try {
      const { id } = body;
      // An existing template sends just its changes, a new one the whole body. The empty object
      // merely lets a new one pass the check below.
      const changes = id ? await changesOf(id, body) : {};
      if (!changes) return false;
      await (id
        ? templates.updateNewsletterModel({ id, ...changes }, currentModel)
        : templates.createNewsletterModel(body, currentModel));
      // By now the store has put the answer into `currentModel`, so `activeModel` switches
      // straight to the saved record; ended earlier, the edition would give way to the old one.
      inEdition.value = false;
      return true;
    } catch (failure) {
      // While the edition is open, a refused name gets no message below, since this list holds it
      // for the form.
      violations.value = violationsOf(failure);
      // Whoever hasn't waited for it sees no field, and has to learn what the reason is about.
      if (!inEdition.value) notifyGenericError(failure, t('main:unsaved-input.failed'));
      else if (!violations.value.some(({ propertyPath }) => propertyPath === 'name'))
        notifyGenericError(failure);
      return false;
    } finally {
      savingModelLoading.value = false;
    }
  }

  async function cancelEdition(): Promise<void> {
    const text = (name: string) =>
      t(`korvane:newsletter-wizard.models-manager.actions.cancel-edition${name}`);
    const question = { title: text(''), message: text('-confirm-msg'), confirmLabel: text('-confirm') };
    // The copy stays in `formData`, but `activeModel` falls back to the selected template. The
    // next edition replaces the copy.
    if (await confirmed(question)) inEdition.value = false;
  }

  return {
    currentModel,
    formData,
    inEdition,
    activeModel,
    sourceCode: computed(() => formData.value?.sourceCode ?? ''),
    sourceCodeLoading,
    previewHtml,
    previewHtmlLoading,
    previewError,
    isSendingMail,
    savingModelLoading,
    isSendingPicture,
    violations,
    showCreateModelButton,
    styleValues,
    getPreviewFormData,
    holdsChanges,
    fetchPreview,
    sendTestMail,
    selectModel,
    editModel,
    createModelFromSelection,
    createBlankModel,
    changeModel,
    changeStyle,
    resetStyle,
    saveCurrentModel,
    cancelEdition,
  };
});
