/*
 * Runs the template editor's Pinia stores against a test platform, with the snack bar and the
 * confirmation dialog replaced by mocks. The platform is started once and the stores share one
 * pinia, so what a test saves or leaves open is still there for the next. The order of the tests
 * therefore matters: the one without a template has to run before the first `editModel`, and
 * template 1 is edited and saved by several tests before the last one deletes it.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import App from '@/app';
import { pinia } from '@/lib/vue';
import { useNewsletterSkinsStore } from './newsletter-skins';
import { useNewsletterTemplateEditToolItems } from './newsletter-template-edit-tool-items';
import { useNewsletterTemplateManager } from './newsletter-template-manager';
import { useNewsletterTemplatesStore } from '@/corvex/components/newsletter-model-selector/newsletter-templates';
import { useNewsletterTemplatesRequests } from '@/corvex/components/newsletter-model-selector/newsletter-templates-requests';

/**
 * `vi.mock` is hoisted above the imports, so the mocks that its factories refer to must be created
 * by `vi.hoisted`; a plain `const` would not be initialised yet when a factory runs.
 */
const { told, isConfirmed } = vi.hoisted(() => ({ told: vi.fn(), isConfirmed: vi.fn() }));
vi.mock('@/ui/SnackBar/SnackBar.module', () => ({ default: () => ({ success: vi.fn(), error: told }) }));
vi.mock('@/ui/Dialog/confirmed', () => ({ default: isConfirmed }));

const SIMPLE = 'briefloom.qiv-simple.tpl';
let platform: Awaited<ReturnType<typeof startPlatform>>;
const templates = () => useNewsletterTemplatesStore(pinia);
const manager = () => useNewsletterTemplateManager(pinia);

beforeAll(async () => {
  platform = await startPlatform('admin');
  App.qivConfig = { diff: { templateVersion: '9_3' } };
  await Promise.all([templates().loadModels(), useNewsletterSkinsStore(pinia).loadSkins()]);
});
afterAll(() => platform.close());
// Drops the recorded calls and the prepared answers too: until a test sets one, `isConfirmed`
// returns undefined, which is no confirmation.
beforeEach(() => void vi.resetAllMocks());

it('reads the empty lists that stand for empty records', () => {
  const raw = {
    '@id': '/rest/newsletter-templates/7',
    name: 'Old',
    layout: [] as [],
    inlineChanges: [] as [],
  };
  const model = useNewsletterTemplatesRequests(pinia).apiParseNewsletterModel(raw);
  expect(model).toEqual({ id: '7', name: 'Old', font: 0, skin: 0, inlineChanges: {} });
});

it('has nothing to preview or send without a template', async () => {
  // Empties the record in place, so that the requests of `beforeAll` don't count in the last
  // expectation.
  platform.sent.length = 0;
  await manager().fetchPreview();
  await expect(manager().sendTestMail()).rejects.toThrow('no template');
  expect(platform.sent).toEqual([]);
});

it('shows a change before the skin’s value, and the footer’s title for both subtitles', async () => {
  await manager().editModel('1');
  expect(manager().styleValues).toMatchObject({
    title: { textColor: '1c2733' },
    headerSubtitle: { textColor: '53616f' },
    footerSubtitle: { textColor: '53616f' },
  });
  // An empty string is a change like any other: the title's colour goes from 1c2733 to '' and
  // doesn't fall back to the skin's value.
  manager().changeStyle('title', 'textColor', '');
  expect(manager().styleValues.title?.textColor).toBe('');
  // The change is in the working copy; the template in the list keeps its empty record until a
  // save.
  expect(templates().getModel('1')?.inlineChanges).toEqual({});
});

it('offers only the tools that the source heeds', async () => {
  await manager().editModel('1');
  manager().changeModel({ sourceCode: '{skin_configuration.skin_footer_title_style}' });
  await manager().fetchPreview();
  // `toMatchObject` compares the length of arrays, so a third field for the footer's title would
  // fail here.
  expect(useNewsletterTemplateEditToolItems(pinia).filteredEditMenuSections).toMatchObject({
    footerTitle: { fields: [{ name: 'bold' }, { name: 'italic' }] },
  });
  expect(useNewsletterTemplateEditToolItems(pinia).availableToolOptions).toHaveLength(1);
});

it('stays in the edition after a refusal, and then creates the template once, with its source', async () => {
  manager().selectModel('briefloom.modern.tpl');
  await manager().createModelFromSelection();
  manager().changeModel({ name: '' });
  expect(await manager().saveCurrentModel()).toBe(false);
  expect(manager()).toMatchObject({ inEdition: true, violations: [{ propertyPath: 'name' }] });
  expect(told, 'the field says it').not.toHaveBeenCalled();

  manager().changeModel({ name: 'Mine' });
  // Both saves start before either has an answer: the first one runs and the second gives false at
  // once, so a double click can't create two templates.
  expect(await Promise.all([manager().saveCurrentModel(), manager().saveCurrentModel()])).toEqual([
    true,
    false,
  ]);
  expect(manager().currentModel).toMatchObject({ name: 'Mine', createdFrom: 'briefloom.modern.tpl' });
  // `toBe` asks for the same object, not an equal one: the list and the manager must share the new
  // template.
  expect(templates().newsletterTemplates.at(-1)).toBe(manager().currentModel);
  expect(await templates().fetchSourceCode(manager().currentModel!.id!)).toContain('custom_variables.issue');
});

it('keeps the styles that a colleague has changed meanwhile, and doesn’t save without a source', async () => {
  await manager().editModel('1');
  const body = { inlineChanges: { title: { fontSize: '30px' }, footer: { textColor: '112233' } } };
  // Goes past the manager, so its open copy knows nothing of the 30px or of the footer's colour.
  await useNewsletterTemplatesRequests(pinia).updateNewsletterModel({ id: '1', ...body });
  manager().changeStyle('title', 'textColor', 'ff0000');
  const { sourceCode } = manager();
  manager().changeModel({ sourceCode: '' });
  expect(await manager().saveCurrentModel()).toBe(false);
  expect(told).toHaveBeenCalledOnce();
  manager().changeModel({ sourceCode });
  expect(await manager().saveCurrentModel()).toBe(true);
  // The merge is by single property, not by element: `title` holds the colleague's `fontSize`
  // beside the `textColor` entered here.
  expect(manager().currentModel?.inlineChanges).toEqual({
    title: { fontSize: '30px', textColor: 'ff0000' },
    footer: { textColor: '112233' },
  });
});

it('tells a refusal to whoever has left the edition, and so sees no field', async () => {
  await manager().createBlankModel();
  manager().changeModel({ name: '' });
  // Not awaited yet, so that the edition is left while the save is still under way. The refusal
  // then has no field to appear at and goes to the snack bar.
  const saving = manager().saveCurrentModel();
  manager().inEdition = false;
  expect(await saving).toBe(false);
  expect(told).toHaveBeenCalledOnce();
});

it('asks twice before it deletes templates in use, and keeps those that the server kept', async () => {
  const ids = ['1', '2', SIMPLE];
  // Yes to the first question and no to the second. If there were one question alone, the deletion
  // would go through and the expected rejection would not come.
  isConfirmed.mockResolvedValueOnce(true).mockResolvedValueOnce(false);
  await expect(templates().requestDeleteNewsletterModels(ids)).rejects.toThrow('Not confirmed');
  expect(templates().getModel('1')).toBeDefined();

  isConfirmed.mockResolvedValue(true);
  await templates().requestDeleteNewsletterModels(ids);
  // Leaves the ids that can still be found: 1 and 2 are gone, and the simple template has stayed
  // although the deletion was confirmed.
  expect(ids.filter((id) => templates().getModel(id))).toEqual([SIMPLE]);
});
