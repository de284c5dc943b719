/*
 * Leads the user through the steps of a topic: description, appearance, filters, companies and
 * newsletters. The picked companies and newsletters stand in collections on the wizard's model,
 * which the baskets show and `getDataToSave` reduces to ids. The newsletters on offer are
 * requested at the start, and a selection label ties their list to the basket. Changes in either
 * basket are reported to the input guard.
 */
import { Consts } from '@/consts';
import Newsletters from '@/corvex/collections/newsletters.coll';
import { CONTRIBUTION_FIELDS } from '@/corvex/components/contribute-settings/contribute-settings';
import GenericWizardView, { type WizardOptions } from '@/corvex/components/wizard-generic/wizard.view';
import type Dashboard from '@/corvex/models/dashboard.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { Collection, type Id } from '@/lib/mvc';
import { leaveEditor } from '@/lib/navigation/address';
import type { StateConfig } from '@/lib/navigation/definitions';
import { mainChannel } from '@/message-channels';
import { focusFirstField } from '@/ui/core/first-field';
import TopicAppearanceForm from './forms/appearance.view';
import TopicDescriptionForm from './forms/description.view';
import TopicFiltersForm from './forms/filters.view';
import CompanyBasketView from './items-selectors/basket-companies.view';
import NewsletterSelectedView from './items-selectors/basket-newsletters.view';
import ItemsSelectorStepView from './items-selectors/items-selector.view';
import CompanyListView from './items-selectors/list-companies.view';
import NewsletterListView from './items-selectors/list-newsletters.view';

type TopicWizardOptions = Pick<StateConfig, 'onValidateSuccess'>;

/** The topic holds the ids of its sections, their picker names them as well. */
type Section = Id | { id: Id };
/**
 * Gives the bare id for both forms: 7 and `{ id: 7 }` both become 7.
 */
const idOf = (section: Section) => (typeof section === 'object' ? section.id : section);

/** Creates a topic, or changes one. */
export default class TopicWizardView extends GenericWizardView<TopicWizardOptions> {
  /** Those that the user can link. */
  declare private newsletters: Newsletters;

  initialize(options: TopicWizardOptions & WizardOptions) {
    // Without a model the topic counts as new. The answer is kept from the start, because saving
    // can give the model an id before `leave` uses it.
    const isNew = options.model?.isNew() ?? true;
    // The options come last, so a caller can override the store name and the kind of stepper.
    super.initialize({ storeName: 'dashboard', linearStepper: isNew, ...options });
    this.guardInput();
    // `initSteps` hands this very collection to the list, so it has to exist before the steps are
    // built. The list can be shown while the request is still under way.
    this.newsletters = new Newsletters();
    mainChannel.request('store:newsletter:getCollection', {
      collection: this.newsletters,
      useCache: false,
      excludeBaskets: false,
      all: true,
    });
    const leave = () => leaveEditor(Consts.TYPE_DASHBOARD, this.model, isNew);
    this.on(`${Events.VIEW_SUCCESS} ${Events.VIEW_CANCEL}`, leave);
  }

  className() {
    return `${super.className()} topic-wizard`;
  }

  initSteps() {
    const step = (key: string) => ({ key, stepLabel: t(`korvane:topic-wizard.steps.${key}`) });
    const newsletters = this.basket('newsletters');
    const companies = this.basket('companies');
    // Picking and putting back change a collection and not a form field, so the guard is told of
    // them here.
    for (const basket of [newsletters, companies])
      this.listenTo(basket, 'update', () => this.guard?.noteInput());
    // The view's own id keeps the marks of one wizard apart from those of another.
    const collectionSelectId = `topic-${this.cid}`;
    // The list marks what stands in the basket.
    newsletters.selection(collectionSelectId).select(newsletters);
    // The line above marks what is in the basket already; these two listeners follow what comes
    // and goes later.
    this.listenTo(newsletters, 'add', (newsletter: Newsletter) => newsletter.select(collectionSelectId));
    this.listenTo(newsletters, 'remove', (newsletter: Newsletter) => newsletter.deselect(collectionSelectId));
    return [
      {
        ...step('description'),
        view: TopicDescriptionForm,
        options: { fieldNames: ['name', 'picture', 'summary', ...CONTRIBUTION_FIELDS] },
      },
      {
        ...step('appearance'),
        view: TopicAppearanceForm,
        options: { fieldNames: ['areasNumber', 'areasDisposition', 'color', 'graphTemplate'] },
      },
      { ...step('filters'), view: TopicFiltersForm, options: { fieldNames: ['rubriques'] } },
      {
        ...step('companies'),
        view: ItemsSelectorStepView,
        options: {
          fieldNames: ['companies'],
          type: 'company',
          itemListView: CompanyListView,
          itemBasketView: CompanyBasketView,
          itemBasketViewOptions: { collection: companies },
        },
      },
      {
        ...step('newsletters'),
        view: ItemsSelectorStepView,
        options: {
          fieldNames: ['newsletters'],
          type: 'newsletter',
          itemListView: NewsletterListView,
          itemListViewOptions: { collection: this.newsletters, collectionSelectId },
          itemBasketView: NewsletterSelectedView,
          itemBasketViewOptions: { collection: newsletters, collectionSelectId },
        },
      },
    ];
  }

  onAttach() {
    // The focus goes to the first field for a new topic alone; one that is being changed opens
    // without it.
    if (this.model.isNew()) focusFirstField(this.el);
  }

  buildNavButtons() {
    super.buildNavButtons();
    // Whoever changes a topic can save at any step: that is the main button then.
    if (!this.isLinearStepper) this.buildOneButton({ type: 'next' });
  }

  /** Of sections and of what the baskets hold, the ids are saved. */
  getDataToSave(fieldNames: readonly string[]) {
    const data = super.getDataToSave(fieldNames);
    for (const [name, value] of Object.entries(data)) {
      // A basket with the companies 3 and 8 is saved as `[{ id: 3 }, { id: 8 }]`, without their
      // other attributes.
      if (value instanceof Collection) data[name] = value.map(({ id }) => ({ id }));
    }
    const { contributeRubrique, rubriques } = data as Record<string, unknown> & {
      contributeRubrique?: Section;
      rubriques?: Section[];
    };
    // This section is saved as a bare id, whereas those of `rubriques` are saved as objects: `[4,
    // { id: 7 }]` becomes `[{ id: 4 }, { id: 7 }]`.
    if (contributeRubrique) data.contributeRubrique = idOf(contributeRubrique);
    if (rubriques) data.rubriques = rubriques.map((section) => ({ id: idOf(section) }));
    return data;
  }

  onValidateSuccess(topic: unknown) {
    // Passes the saved topic on to whoever opened the wizard, if a callback was given.
    this.options.onValidateSuccess?.(topic as Dashboard);
  }

  /** The items of that name that belong to the working copy. */
  private basket(name: 'companies' | 'newsletters'): Collection {
    // A collection that is already there is used again, so the step's basket and the saving work
    // on the same one. Otherwise an empty one is put on the model, where later calls find it.
    const known = this.model.get(name);
    if (known instanceof Collection) return known;
    const basket = new Collection();
    this.model.set({ [name]: basket });
    return basket;
  }
}

/**
 * Adds the callback to the shared type of the navigation states; `TopicWizardOptions` above picks
 * it from there.
 */
declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** Hears of the topic that was saved: a list takes a new one up. */
    onValidateSuccess?(topic: Dashboard): void;
  }
}
