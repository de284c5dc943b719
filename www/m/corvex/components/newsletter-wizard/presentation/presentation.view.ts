/*
 * Runs the wizard step in which a newsletter's template, skin, articles, summary and marginals are
 * set, next to its preview. One tab shows at a time: a form writes into the shared model, while a
 * list reports on the event bus what the user wants done with a design. Those events lead to store
 * requests or to an editor, which takes the tab's place until it reports its end. The remembered
 * tab name tells where to return to, and which late answers no longer matter.
 */
import { Consts } from '@/consts';
import WizardStep from '@/corvex/components/wizard-generic/wizard-step.view';
import confirmed from '@/ui/Dialog/confirmed';
import type { NewsletterMode } from '@/corvex/helpers/newsletter-modes';
import type Basket from '@/corvex/models/basket.model';
import NewsletterSkin from '@/corvex/models/newsletter-skin.model';
import NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import '@/corvex/stores/newsletter-skin.store';
import '@/corvex/stores/newsletter-template.store';
import { html, htmlText, noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { MnObject, type AnyView, type DeepModel, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import { showMarkup } from '@/ui/core/markup';
import type { Violation } from '@/lib/server';
import type { FormErrors } from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { note } from '@/corvex/components/newsletter-wizard/pieces';
import SummaryForm, { SUMMARY_FIELDS } from '@/corvex/components/newsletter-wizard/summary/summary-form.view';
import ArticlesContentForm, { articlesContentFields } from './articles-content-form.view';
import {
  defaultSkin,
  defaultTemplate,
  nameOf,
  relatedSkin,
  SKIN,
  TEMPLATE,
  type Design,
  type DesignOptions,
} from './designs';
import MarginalsForm, { MARGINALS_FIELDS } from './marginals-form.view';
import PresentationForm from '@/corvex/components/newsletter-wizard/presentation-form.view';
import PreviewPaneView from './preview-pane.view';
import SkinListView from './skin-list.view';
import TemplateListView from './template-list.view';

const loadSkinEditor = lazy(() => import('./skin-edit.view'));
const loadTemplateEditor = lazy(() => import('./template-edit.view'));

/**
 * An entry has either a `list` or a `form`, and showTab branches on which key is there. The order
 * counts twice: for the buttons, and for setApiErrors, which opens the first tab that owns a
 * refused field.
 */
const TABS = {
  template: { list: TemplateListView, fields: () => [TEMPLATE], hasHint: true },
  skin: { list: SkinListView, fields: () => [SKIN], hasHint: true },
  articles: { form: ArticlesContentForm, fields: articlesContentFields, hasHint: false },
  summary: { form: SummaryForm, fields: () => SUMMARY_FIELDS, hasHint: true },
  marginals: { form: MarginalsForm, fields: () => MARGINALS_FIELDS, hasHint: false },
};
type TabName = keyof typeof TABS;
const TAB_NAMES = Object.keys(TABS) as TabName[];

const FEEDBACK_TIME = 3000;

interface PresentationOptions {
  newsletterMode?: NewsletterMode;
  docList?: readonly Id[];
  basket?: Basket;
}

/** How the newsletter looks, beside its preview. Each choice goes into the working copy as it is made. */
export default class PresentationView extends WizardStep<PresentationOptions, DeepModel> {
  /**
   * A list, a form or an editor, and undefined while the designs load. `declare` emits no field,
   * so what initialize sets during the base constructor is not wiped afterwards.
   */
  declare currentTabView?: AnyView;
  /**
   * Stays the same while an editor is open, so that closeEditor finds the way back.
   */
  declare private tab: TabName;
  declare private eventBus: MnObject;
  /** Once the templates and skins are there. */
  declare private designs?: DesignOptions;
  declare private feedbackInProgress?: boolean;

  initialize() {
    const { model, options } = this;
    // Only gaps are filled, so an earlier choice survives. The skin may still be empty after this,
    // for example when the context has no skin field; the skin list then chooses its fallback.
    if (!model.get(SKIN)) model.set(SKIN, defaultSkin(options.context));
    if (!model.get(TEMPLATE)) model.set(TEMPLATE, defaultTemplate(options.context));
    this.tab = 'template';
    this.eventBus = this.own(new MnObject());
    // The parameter is `never` so that handlers for templates and for skins both fit the type.
    // They are passed unbound, because listenTo calls them on this view.
    const operations: Record<string, (design: never) => void> = {
      'template:add': this._onTemplateAdd,
      'template:edit': this._onTemplateEdit,
      'template:delete': this._onTemplateDelete,
      'skin:add': this._onSkinAdd,
      'skin:edit': this._onSkinEdit,
      'skin:duplicate': this._onSkinDuplicate,
      'skin:delete': this._onSkinDelete,
      'design:chosen': () => this.trigger('change'),
      'skin:edit:cancel_submit template:edit:cancel_submit': this.closeEditor,
    };
    for (const [name, operation] of Object.entries(operations)) this.listenTo(this.eventBus, name, operation);
  }

  className() {
    return 'newsletter-presentation';
  }

  regions() {
    return { content: '.js-content', preview: { el: '.js-preview', replaceElement: true } };
  }

  events() {
    return { 'change .js-toggle': 'onToggle', 'click .js-retry': 'onRetry' };
  }

  template() {
    // The view's cid names the radio group, so that the browser does not join it with radios
    // elsewhere on the page.
    return html`<div class="newsletter-presentation__choices">
        <div
          class="form-buttons js-toggle"
          role="radiogroup"
          data-no-input
          aria-label="${t('korvane:newsletter-wizard.stepper-presentation')}"
        >
          ${TAB_NAMES.map(
            (name) =>
              html`<div class="radio">
                <label>
                  <input type="radio" name="${this.cid}" value="${name}" />
                  ${t(`korvane:newsletter-wizard.toggle-${name}`)}
                </label>
              </div>`,
          )}
        </div>
        <div class="js-help"></div>
        <div class="js-content"></div>
      </div>
      <div class="js-preview"></div>`;
  }

  onRender() {
    const { basket, docList, newsletterMode } = this.options;
    const canTest = newsletterMode !== Consts.NEWSLETTER_MODE_PDF_TEMPLATE;
    const pane = new PreviewPaneView({ model: this.model, docList, basket, canTest });
    // The pane does the listening itself, so the subscription ends with the pane.
    pane.listenTo(this.eventBus, 'template:refresh', pane.refreshSoon);
    // The preview comes before the tab, so that it already listens when a tab changes the model.
    this.showChildView('preview', pane);
    this.showTab(this.tab);
  }

  onToggle({ target }: JQuery.ChangeEvent<HTMLElement, unknown, HTMLElement, HTMLInputElement>) {
    this.toggleView({ newState: { [target.value]: true } });
  }

  onRetry() {
    this.showTab(this.tab);
  }

  /** A form with a wrong value stays. */
  toggleView({ newState }: { newState: Partial<Record<TabName, boolean>> }): void {
    // A commit that returns errors keeps the tab. The browser has moved the radio by then, so
    // markTab puts it back. Lists have no form and can be left at once.
    if (this.form()?.commit()) this.markTab();
    else this.showTab(Object.keys(newState)[0] as TabName);
  }

  onSubmit(): void {
    if (!this.form()?.commit()) super.onSubmit();
  }

  /**
   * With a list there is nothing unsaved, as its choice is already in the model, hence true.
   */
  keepInput(): boolean {
    return this.form()?.keepInput() ?? true;
  }

  /** Opens the tab of what the server refused. */
  setApiErrors(violations: readonly Violation[]): void {
    const isRefused = (name: string) => violations.some(({ propertyPath }) => propertyPath === name);
    // The tab is opened first, because showTab replaces both the content and the help. If no tab
    // owns a refused field, the current one is opened again.
    this.showTab(TAB_NAMES.find((name) => TABS[name].fields().some(isRefused)) ?? this.tab);
    const form = this.form();
    // On a list tab no form can mark the field. A refusal of `presentation.skin_source`, for
    // instance, opens the skin tab and puts the server's message where the hint was.
    if (form) form.setApiErrors(violations);
    else this.showHelp(note(violations.map(({ message }) => message).join(' '), 'warning'));
  }

  onErrors(errors: FormErrors): void {
    const count = Object.keys(errors).length;
    // While one message is up, further errors add none. The flag is cleared after the same 3000 ms
    // that the message lasts.
    if (this.feedbackInProgress || count === 0) return;
    this.feedbackInProgress = true;
    this.runLater(() => (this.feedbackInProgress = false), FEEDBACK_TIME);
    const message = t('main:formErrorGeneric.cant-validate', { count });
    SnackBarModule().open(message, null, { type: 'warning', duration: FEEDBACK_TIME });
  }

  /**
   * Undefined until loadDesigns has succeeded once.
   */
  retrieveTemplateRelatedSkin(): NewsletterSkin | undefined {
    return this.designs && relatedSkin(this.designs);
  }

  _onTemplateAdd(): void {
    this.editTemplate(new NewsletterTemplate());
  }

  _onTemplateEdit({ id }: NewsletterTemplate): void {
    // The list's records were requested without source code, so the editor gets its own answer,
    // asked for past the cache.
    const request = { id: id!, withSourceCode: true, useCache: false, context: this };
    this.waitFor(mainChannel.request('store:newsletter-template:getItem', request), (template) =>
      this.editTemplate(template),
    );
  }

  _onSkinAdd(): void {
    // The new skin starts with the values of the one that belongs to the chosen template. The
    // spread makes a new object, so edits do not reach that skin's configuration, and gives an
    // empty one if there is no such skin.
    const configuration = { ...this.retrieveTemplateRelatedSkin()?.get('configuration') };
    this.editSkin(new NewsletterSkin({ configuration }));
  }

  _onSkinEdit({ id }: NewsletterSkin): void {
    const request = { id: id!, withSourceCode: true, useCache: false, context: this };
    this.waitFor(mainChannel.request('store:newsletter-skin:getItem', request), (skin) =>
      this.editSkin(skin),
    );
  }

  _onSkinDuplicate({ id }: NewsletterSkin): void {
    const request = { id: id!, withSourceCode: true, context: this };
    this.waitFor(mainChannel.request('store:newsletter-skin:getItem', request), (skin) =>
      this.editSkin(skin, { duplicate: true }),
    );
  }

  _onTemplateDelete(template: NewsletterTemplate): void {
    // Compared as strings, so that an id of 7 matches a stored "7".
    const isChosen = String(template.id) === String(this.model.get(TEMPLATE));
    void this.askToDelete(template, () =>
      mainChannel.request('store:newsletter-template:delete', {
        id: template.id!,
        // The model moves to the default only after the deletion succeeded; a refused one leaves
        // the choice alone.
        success: () => {
          if (isChosen) this.model.set(TEMPLATE, defaultTemplate(this.options.context));
        },
      }),
    );
  }

  /** In place of the chosen one, the list takes the skin of the template. */
  _onSkinDelete(skin: NewsletterSkin): void {
    void this.askToDelete(skin, () => mainChannel.request('store:newsletter-skin:delete', { id: skin.id! }));
  }

  _onHideNavigationElements(): void {
    this.toggleNavigation(false);
  }

  /**
   * `remove` is a function so that no request starts before the user has agreed.
   */
  private async askToDelete(design: Design, remove: () => PromiseLike<unknown>): Promise<void> {
    const question = {
      title: t('korvane:newsletter-wizard.confirm-delete-title'),
      message: htmlText('korvane:newsletter-wizard.confirm-delete-message', { name: nameOf(design) }),
      confirmLabel: t('korvane:newsletter-wizard.confirm-delete-label'),
    };
    if (await confirmed(question)) this.waitFor(remove());
  }

  /** Nothing else is chosen meanwhile. Of a failure the store tells the user. */
  private waitFor<T>(request: PromiseLike<T>, goOn?: (answer: T) => void): void {
    const choices = this.$('.newsletter-presentation__choices');
    // The empty handler covers the request alone; an error thrown inside `goOn` is not swallowed
    // by it.
    this.whileAlive(holdFor(request, choices)).then(goOn, () => {});
  }

  /**
   * Callers take undefined as "nothing to validate", which holds for lists and for an empty
   * region.
   */
  private form(): PresentationForm | undefined {
    return this.currentTabView instanceof PresentationForm ? this.currentTabView : undefined;
  }

  private showTab(name: TabName): void {
    const tab = TABS[name];
    const { context, newsletterMode } = this.options;
    // The summary hint is left out for PDF templates.
    const isForPdf = name === 'summary' && newsletterMode === Consts.NEWSLETTER_MODE_PDF_TEMPLATE;
    this.tab = name;
    this.markTab();
    this.showHelp(
      tab.hasHint && !isForPdf ? note(t(`korvane:newsletter-wizard.toggle-${name}-hint`)) : noHtml,
    );
    if ('list' in tab) {
      // Emptied at once, not when the designs arrive: otherwise form() would still return the form
      // of the previous tab, and a submit or tab change would validate that one.
      this.showContent(undefined);
      // Loading may outlast the tab. If the user goes from template to summary meanwhile,
      // `this.tab` is "summary" and both the list and the retry offer for "template" are dropped.
      this.loadDesigns().then(
        (designs) => this.tab === name && this.showContent(new tab.list(designs)),
        () => this.tab === name && this.offerRetry(),
      );
      return;
    }
    const form: PresentationForm = new tab.form({ model: this.model, context });
    // The input is kept before the event goes out, so that listeners find it in the model.
    this.listenTo(form, 'change', () => {
      form.keepInput();
      this.trigger('change');
    });
    this.listenTo(form, 'errors', this.onErrors);
    this.showContent(form);
  }

  private async loadDesigns(): Promise<DesignOptions> {
    // Both collections are needed, so one failure fails the whole and leads to the retry button.
    const [templates, skins] = await this.whileAlive(
      Promise.all([
        mainChannel.request('store:newsletter-template:getCollection', { context: this }),
        mainChannel.request('store:newsletter-skin:getCollection', { context: this }),
      ]),
    );
    // Set before a list is shown. The editors are opened by events from those lists and rely on it
    // being there.
    return (this.designs = { newsletter: this.model, eventBus: this.eventBus, templates, skins });
  }

  private offerRetry(): void {
    const retry = html`<button class="btn btn-flat btn-primary btn-dense js-retry" type="button">
      ${t('korvane:newsletter-wizard.retry')}
    </button>`;
    this.showHelp(note(html`${t('korvane:newsletter-wizard.designs-failed')} ${retry}`, 'warning'));
  }

  private showContent(view?: AnyView): void {
    // Set before the view is shown, and also when there is none, so that form() never answers for
    // a view that has been replaced.
    this.currentTabView = view;
    if (view) this.showChildView('content', view);
    else this.getRegion('content').empty();
  }

  private markTab(): void {
    this.el.querySelector<HTMLInputElement>(`.js-toggle [value="${this.tab}"]`)!.checked = true;
  }

  private showHelp(help = noHtml): void {
    showMarkup(this.el.querySelector<HTMLElement>('.js-help')!, help);
  }

  private editSkin(model: NewsletterSkin, { duplicate = false } = {}): void {
    // If the editor's code cannot be loaded, openEditor does not run, so the tab and the
    // navigation stay usable.
    this.whileAlive(loadSkinEditor()).then(
      (Editor) => this.openEditor(new Editor({ ...this.designs!, model, duplicate })),
      console.error,
    );
  }

  private editTemplate(model: NewsletterTemplate): void {
    this.whileAlive(loadTemplateEditor()).then(
      (Editor) => this.openEditor(new Editor({ ...this.designs!, model })),
      console.error,
    );
  }

  /**
   * The tab buttons are hidden because a click on one would replace the editor.
   */
  private openEditor(editor: AnyView): void {
    this._onHideNavigationElements();
    this.showHelp();
    this.showContent(editor);
  }

  /**
   * The order matters: a hidden radio cannot take the focus, so the buttons come back first, and
   * showTab checks the radio that is then focused. The list is built anew.
   */
  private closeEditor(): void {
    this.toggleNavigation(true);
    this.showTab(this.tab);
    this.el.querySelector<HTMLElement>('.js-toggle :checked')!.focus();
  }

  private toggleNavigation(isShown: boolean): void {
    this.$('.js-toggle').prop('hidden', !isShown);
    // The wizard around this step is told too, so that it can follow with its own navigation.
    this.options.parentView.triggerMethod('toggle:navigation', isShown);
  }
}
