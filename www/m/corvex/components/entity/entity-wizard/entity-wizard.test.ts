/*
 * Runs the entity wizards and the configuration dialog in a DOM against a started test platform,
 * and checks both what the user sees and what is sent. The platform records each request in one
 * list, which is emptied before each test; the helpers read the writing requests from it by
 * position. Rights and settings live in the global App.qivConfig, which is also set anew before
 * each test. The platform itself is shared, so entities saved by one test stay there for the next.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import App from '@/app';
import Dashboard from '@/corvex/models/dashboard.model';
import Entity, { type EntityAttributes } from '@/corvex/models/entity.model';
import { Region, type Model } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import EntityConfigurationDialog from '@/corvex/components/entity/entity-configuration-dialog/entity-configuration-dialog.view';
import EntityStepWizard from './entity-step-wizard.view';
import EntityWizardStep from './entity-wizard-step.view';
import EntityConfiguration, { type EntityWizardOptions } from './entity-wizard.view';

const alerted = vi.fn();
let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('admin');
  // Hears the errors that are reported globally, so that a test can tell them from errors shown in
  // a field.
  mainChannel.on('controller:handleHTTPGlobalErrors', alerted);
});
beforeEach(() => {
  // Empties the list in place.
  platform.sent.splice(0);
  setRights({ admin: true });
});
afterEach(() => document.body.replaceChildren());
afterAll(() => platform.close());

/**
 * Replaces the whole configuration, so contribution settings made by one test don't reach the
 * next.
 */
const setRights = (onto: Record<string, boolean>) => (App.qivConfig = { rights: { userRights: { onto } } });

const changes = () =>
  platform.sent.filter(({ method }) => method !== 'GET').map(({ method, url }) => `${method} ${url}`);
/**
 * Filters as changes() does, so body(1) belongs to the second entry of changes().
 */
const body = (index: number) =>
  JSON.parse(platform.sent.filter(({ method }) => method !== 'GET')[index]!.body) as Record<string, unknown>;

function show<V extends EntityConfiguration | EntityStepWizard>(wizard: V): V {
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(wizard);
  return wizard;
}

function open(model: Entity, options: EntityWizardOptions = {}) {
  const heard: string[] = [];
  const wizard = new EntityConfiguration({ model, ...options });
  // Attached before the wizard is shown, so that the first step change is heard too. An event is
  // noted with its step or type, as in 'success creation', or by its name alone, as in
  // 'existingEntity'.
  wizard.on('all', (name: string, detail?: { step?: string; type?: string }) => {
    if (['step:change', 'success', 'fail', 'existingEntity'].includes(name))
      heard.push([name, detail?.step ?? detail?.type].filter(Boolean).join(' '));
  });
  show(wizard);
  const field = (name: string) => wizard.el.querySelector<HTMLInputElement>(`.field-${name} input`)!;
  const write = (name: string, value: string) => {
    // Setting a value by script fires no event, so the input event is sent by hand for the editor
    // to notice.
    field(name).value = value;
    field(name).dispatchEvent(new Event('input', { bubbles: true }));
  };
  return { wizard, heard, field, write };
}

it('a new entity gets a type, then its values, then its area; saved twice it is changed', async () => {
  const { wizard, heard, write, field } = open(new Entity({ title: 'Tidal storage' } as EntityAttributes), {
    dashboard: new Dashboard(),
  });
  // No type is chosen yet, so there is nothing to save.
  expect(await wizard.submit()).toBe(false);
  wizard.el.querySelector<HTMLInputElement>('[value="Concept"]')!.click();
  expect([heard, field('title').value]).toEqual([
    ['step:change type-selector', 'step:change configuration'],
    'Tidal storage',
  ]);

  // The category is required and still empty; the next line shows that nothing was sent.
  expect(await wizard.submit()).toBe(false);
  expect(changes()).toEqual([]);
  const category = field('category');
  category.value = 'Storage';
  category.dispatchEvent(new Event('input', { bubbles: true }));
  await vi.waitFor(() => expect(document.querySelector('[role="option"]')).not.toBeNull());
  // The row that adds a new value comes after those found, so it is the last.
  [...document.querySelectorAll<HTMLElement>('[role="option"]')].at(-1)!.click();
  // The category counts as chosen only when the server has answered the new value; submitting
  // sooner would be refused.
  await vi.waitFor(() => expect(wizard.el.querySelector('.field-category.has-error')).toBeNull());

  expect(await wizard.submit()).toBe(true);
  expect(changes()).toEqual(['POST /entities-categories/Create', 'POST /entities']);
  expect(body(1)).toMatchObject({ title: 'Tidal storage', entityType: 'Concept', category: 'Storage' });
  // Looks at the last request of any method, which is the one for the area.
  expect(platform.sent.at(-1)!.url).toMatch(/\/area\?create=true/);
  expect(heard.at(-1)).toBe('success creation');

  write('title', 'Tidal stores');
  // The first save gave the entity its id, so the same wizard now sends a PATCH.
  expect(await wizard.submit()).toBe(true);
  expect([changes()[2], heard.at(-1)]).toEqual([
    expect.stringMatching(/^PATCH \/entities\//),
    'success update',
  ]);
  // The type is sent only when the entity is created.
  expect(body(2)).not.toHaveProperty('entityType');
});

it('another type keeps all that was entered but the category', () => {
  // Set before the wizard is opened, since the contribution fields depend on it.
  App.qivConfig.contribute = { contributeEntities: true, default_section: 'auto' };
  const { wizard, write, field } = open(new Entity({ entityType: 'Concept' } as EntityAttributes), {
    dashboard: new Dashboard(),
  });
  write('title', 'Tidal storage');
  write('postIt', 'Power from the moon');
  write('category', 'Storage');
  // Adds a row to the empty list; before that there is no alias input to write in.
  wizard.el.querySelector<HTMLElement>('.field-alias button')!.click();
  write('alias', 'Sea battery');
  wizard.el.querySelector<HTMLElement>('.field-contributeUseDefaultStatus [value="0"]')!.click();
  wizard.goBack();
  wizard.el.querySelector<HTMLInputElement>('[value="Event"]')!.click();
  // The category is emptied while the names and the subtitle stay.
  expect(['title', 'postIt', 'category', 'alias'].map((name) => field(name).value)).toEqual([
    'Tidal storage',
    'Power from the moon',
    '',
    'Sea battery',
  ]);
  const status = wizard.el.querySelector<HTMLInputElement>('.field-contributeUseDefaultStatus :checked');
  expect(status!.value).toBe('0');
});

it('a name that is taken leaves the entity as it was', async () => {
  const entity = await mainChannel.request('store:entity:getItemByName', { title: 'Helvarion Energy' });
  // Takes some other entity of the platform, whose title is then surely in use.
  const other = (await mainChannel.request('store:entity:getCollection', { pageSize: 5 })).find(
    ({ id }) => id !== entity.id,
  )!;
  const { wizard, heard, write } = open(entity);
  // An entity that has its type gets no step back: only one step change is heard below.
  wizard.goBack();
  write('title', other.get('title'));
  expect(await wizard.submit()).toBe(false);
  expect([heard, entity.get('title')]).toEqual([
    ['step:change configuration', 'existingEntity'],
    'Helvarion Energy',
  ]);
  expect(wizard.el.querySelector('.field-title.has-error')).not.toBeNull();
  // The refusal is shown at the title alone, not reported globally as well.
  expect(alerted).not.toHaveBeenCalled();
});

it('the settings for contributions go to the area, once they are complete', async () => {
  App.qivConfig.contribute = { contributeEntities: true, default_section: 'auto' };
  const entity = await mainChannel.request('store:entity:getItemByName', { title: 'Helvarion Energy' });
  // Only an area that already exists is wanted here, so none is created.
  const dashboard = await mainChannel.request('store:dashboard:findOrCreateEntityArea', {
    entityId: entity.id!,
    createDashboardIfNotFound: false,
  });
  const { wizard } = open(entity, { dashboard });
  const choose = (name: string, value: number) =>
    wizard.el.querySelector<HTMLElement>(`.field-${name} [value="${value}"]`)!.click();
  // Turning the default off asks for a rubric of one's own; as none is given, submitting is
  // refused.
  choose('contributeUseDefaultRubrique', 0);
  expect(await wizard.submit()).toBe(false);
  expect(wizard.el.querySelector('.field-contributeRubrique.has-error')).not.toBeNull();

  // Back to the default, the missing rubric no longer blocks, and the status is the setting that
  // changes.
  choose('contributeUseDefaultRubrique', 1);
  choose('contributeUseDefaultStatus', 0);
  expect(await wizard.submit()).toBe(true);
  expect(changes().filter((change) => change.includes('/dashboards/'))).toHaveLength(1);
  expect(dashboard.attributes).toMatchObject({ contributeAllow: true, contributeUseDefaultStatus: 0 });
});

it('what was left while it was being saved is saved whole, or tells that it failed', async () => {
  const entity = await mainChannel.request('store:entity:getItemByName', { title: 'Helvarion Energy' });
  const dialog = new EntityConfigurationDialog({ model: entity });
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(dialog);
  // Looked up at each call and possibly null, because the dialog shows its form only after a
  // while.
  const field = () => dialog.el.querySelector<HTMLInputElement>('.field-postIt input');
  await vi.waitFor(() => expect(field()).not.toBeNull());
  field()!.value = 'Wind';
  field()!.dispatchEvent(new Event('input', { bubbles: true }));
  // Makes the first save fail, so that accept gives false and the dialog stays usable.
  await platform.fail({ path: '/entities/', method: 'PATCH', status: 422 });
  expect(await dialog.accept()).toBe(false);

  // Not awaited, so that the dialog can be destroyed in the middle of the save.
  const saving = dialog.accept();
  // Two changes are the refused PATCH and the one now under way; destroying the dialog before the
  // second is sent would test something else.
  await vi.waitFor(() => expect(changes()).toHaveLength(2));
  dialog.destroy();
  expect(await saving).toBe(true);
});

it('a new entity is made once, though its settings are refused; only those who may change pages are offered them', async () => {
  const openDialog = async (title: string, space: Record<string, boolean>) => {
    App.qivConfig = {
      rights: { userRights: { onto: { add: true }, space } },
      contribute: { contributeEntities: true, default_section: 'auto' },
    };
    const model = new Entity({ title, entityType: 'Concept', category: 'Storage' } as EntityAttributes);
    const dialog = new EntityConfigurationDialog({ model });
    new Region({ el: document.body.appendChild(document.createElement('main')) }).show(dialog);
    await vi.waitFor(() => expect(dialog.el.querySelector('.field-title')).not.toBeNull());
    return dialog;
  };
  const editors = await openDialog('Flow battery', { edit: true });
  // The entity is created, but the PATCH of its area's settings is refused.
  await platform.fail({ path: '/dashboards/', method: 'PATCH', status: 403 });
  expect(await editors.accept()).toBe(false);
  expect(await editors.accept()).toBe(true);
  const settings = expect.stringMatching(/^PATCH \/dashboards\//) as string;
  // One POST and two PATCHes: the second accept repeats only the part that failed.
  expect(changes()).toEqual(['POST /entities', settings, settings]);

  const readers = await openDialog('Salt battery', { view: true });
  expect(readers.el.querySelector('.field-contributeAllow')).toBeNull();
  expect(await readers.accept()).toBe(true);
  // Skips the three requests of the first dialog. Without the right to edit pages, no settings are
  // sent.
  expect(changes().slice(3)).toEqual(['POST /entities']);
});

it('without the right to add names, they stay as they are', () => {
  // The right to edit alone does not allow new names, so both the title and the alias are
  // disabled, though still shown.
  setRights({ edit: true });
  const entity = new Entity({
    title: 'Novalis',
    entityType: 'Person',
    alias: [{ value: 'Nova' }],
  });
  const { field } = open(entity);
  expect([field('title').disabled, field('alias').disabled, field('alias').value]).toEqual([
    true,
    true,
    'Nova',
  ]);
});

it('a wizard in steps keeps what is written in each, and saves what was changed of the fields that the steps name', async () => {
  class Names extends EntityWizardStep {
    static stepKey = 'names';
    static stepFields = ['title'];
    getSerializationProperties() {
      return { title: true } as const;
    }
  }
  class Description extends EntityWizardStep {
    static stepKey = 'description';
    static stepFields = ['postIt'];
    getSerializationProperties() {
      return { postIt: true } as const;
    }
  }
  class Wizard extends EntityStepWizard {
    stepClasses() {
      return [Names, Description];
    }
  }
  const entity = await mainChannel.request('store:entity:getItemByName', { title: 'Helvarion Energy' });
  // Gives the types of the fields that the steps name.
  const context = { title: { type: 'Text', required: true }, postIt: { type: 'Text' } };
  const wizard = show(new Wizard({ model: entity, context }));
  // Finds the input of the step that is shown, as each step here has one field and only one step
  // is in the page.
  const input = () => wizard.el.querySelector<HTMLInputElement>('form input')!;
  const press = (type: string) =>
    wizard.el.querySelector<HTMLButtonElement>(`[data-button="${type}"] button`)!.click();
  const first = input();
  press('next');
  input().value = 'Wind and water';
  input().dispatchEvent(new Event('input', { bubbles: true }));
  press('previous');
  // The very same element, not just an equal value, proves that the step was kept and not built
  // again.
  expect(input()).toBe(first);
  press('next');
  // Listens before the button is pressed, so the event cannot be missed.
  const saved = new Promise<Model>((resolve) => void wizard.on('view:success', resolve));
  press('validate');
  expect((await saved).id).toBe(entity.id);
  // The title is left out though the first step names it, because it was not changed.
  expect(body(0)).toEqual({ postIt: 'Wind and water' });
});
