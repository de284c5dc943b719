/*
 * Loads the form class for the model's type, shows it, and sends the source once the form reports
 * valid values. Attaching the view or clicking retry starts buildForm, while showState switches
 * between the spinner, the failure message and neither. buildForm connects the form to
 * onPostSubmit, which puts errors into the form or goes back after a success. The user may leave
 * while a save is under way, so the code after the wait asks isLeft before it touches the form or
 * navigates.
 */
import type Source from '@/corvex/models/source.model';
import { type FailedResponse, step } from '@/corvex/stores/store';
import { Events } from '@/events';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { reasonOf } from '@/lib/server';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { holdFor } from '@/ui/core/hold';
import {
  host,
  isAside,
  isPutAway,
  noteInput,
  noteSending,
  tellCancel,
  tellLateFailure,
} from '@/fenwold/cairnel/host';
import { loadSourceTypeForm, NoFormError } from '@/fenwold/cairnel/components/source-form/extensions';
import type {
  CatalogueRights,
  default as GenericFormView,
} from '@/fenwold/cairnel/components/source-form/generic-form.view';

/** Shows the form that the source server has for a source's type, and saves it. */
export default class SourceFormFactoryView extends View<object, Source> {
  /**
   * True from a submit until its answer; further submits in that time are dropped.
   */
  declare private isSaving?: boolean;

  className() {
    return 'source-form fit';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { form: '.js-form' };
  }

  events() {
    return { 'click .js-retry': 'onAttach', 'click .js-leave': 'onLeave' };
  }

  template() {
    return html`<div class="source-form__state js-waiting"><span zelk-spinner></span></div>
      <div class="source-form__state js-failure" role="alert" hidden>
        <p class="js-reason"></p>
        <div>
          <button type="button" class="mdc-button js-leave">${t('cairnel:back')}</button>
          <button type="button" class="mdc-button mdc-button--outlined js-retry">
            ${t('main:tree.retry')}
          </button>
        </div>
      </div>
      <div class="js-form"></div>`;
  }

  onAttach() {
    this.showState('waiting');
    this.buildForm().then(
      () => this.showState(),
      (error: unknown) => {
        // Any failure in buildForm ends up here, also one thrown by a type's own fillData. Only a
        // NoFormError gets a text of its own.
        console.warn(error);
        this.$('.js-reason').text(
          t(error instanceof NoFormError ? 'cairnel:no-form' : 'cairnel:form-failed'),
        );
        this.showState('failure');
      },
    );
  }

  onLeave() {
    ventChannel.trigger(Events.STATES_GO_BACK);
    tellCancel();
  }

  async onPostSubmit(form: GenericFormView, model: Source): Promise<void> {
    if (this.isSaving) return;
    this.isSaving = true;
    ventChannel.trigger(Events.SHOW_LOADER);
    const values: Record<string, unknown> = { ...model.attributes };
    // Fields marked frontOnly are left out: of name and a frontOnly hint, only name is sent, along
    // with the hidden fields.
    const sent = Object.entries(form.definitions).filter(([, { frontOnly }]) => !frontOnly);
    const fields = Object.fromEntries(sent.map(([key]) => [key, values[key]]));
    // serverId and id come last, so a script's field called "id" can't take the place of the
    // source's own.
    const data = { ...fields, serverId: model.get('serverId'), id: model.id };
    const saving = step((asked) =>
      mainChannel.request('store:source:createOrUpdate', { ...asked, model, data }),
    );
    noteSending(saving);
    try {
      await holdFor(saving, [form.el]);
    } catch (response) {
      const { responseJSON, isChanged } = response as FailedResponse;
      const { violations, 'hydra:description': reason = '' } = responseJSON ?? {};
      const what = t(isChanged ? 'cairnel:sync-failed' : 'cairnel:save-failed');
      // Both branches can apply: with the view aside but not left, the failure is told outside and
      // also stands in the form.
      if (this.isLeft() || isAside()) tellLateFailure(`${what} ${reasonOf(response)}`);
      if (!this.isLeft())
        form.setApiErrors(violations?.length ? violations : [{ message: `${what} ${reason}` }]);
      // The finally block still runs, so a failed save can be tried again; the success steps below
      // are skipped.
      return;
    } finally {
      this.isSaving = false;
      ventChannel.trigger(Events.HIDE_LOADER);
    }
    // Read once, before going back, since that navigation can itself change the answer.
    const isLeft = this.isLeft();
    if (!isLeft) {
      noteInput(false);
      ventChannel.trigger(Events.VIEW_SUCCESS, model);
      ventChannel.trigger(Events.STATES_GO_BACK);
    }
    // Told even if the user has left, because the source is saved by now.
    host()
      ?.ventChannel.trigger(Events.SOURCE_EDIT_SUCCESS, isLeft || isAside())
      .trigger(Events.SOURCE_TREE_REFRESH);
  }

  private isLeft(): boolean {
    return this.isDestroyed() || isPutAway();
  }

  /** The id under which the server's script defines the form. */
  getSourceTypeForm(): string {
    // The mode's key goes first, then the type's id, in lower case: "RSS" gives "rss-source-view".
    const key = this.model.get('mode').key || this.model.get('sourceType')!.get('id');
    return `${key.toLowerCase()}-source-view`;
  }

  private async buildForm(): Promise<void> {
    const TypeForm = await this.whileAlive(loadSourceTypeForm(this.getSourceTypeForm()));
    const catalogueRights = getConfig('rights.userRights', {});
    // Noted before the form exists, to tell what the source came with from what the form writes
    // into it later.
    const known = new Set(Object.keys(this.model.attributes));
    const form = this.showChildView('form', new TypeForm({ model: this.model, catalogueRights }));
    // The source outlives its form. What the server doesn't tell of it, a password above all, must not.
    const typed = Object.keys(form.definitions).filter((key) => !known.has(key));
    // If the source came with a name but no password, the password is removed and the name stays.
    // With unset the keys themselves go, whatever their values.
    this.own(() => this.model.set(Object.fromEntries(typed.map((key) => [key, undefined])), { unset: true }));
    form.fillData();
    form.fillCairnExpander();
    if (catalogueRights.cairn?.view) form.fillCatalogueData();
    this.listenTo(form, 'post:submit', this.onPostSubmit);
    // Connected after the fill calls, so changes that those report while they run don't count as
    // input.
    this.listenTo(form, 'change', () => noteInput(true));
    this.own(() => noteInput(false));
    form.focus();
  }

  private showState(state?: 'waiting' | 'failure'): void {
    // Without a state neither name matches, so both panels are hidden.
    for (const name of ['waiting', 'failure']) this.$(`.js-${name}`).prop('hidden', name !== state);
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'rights.userRights': CatalogueRights;
  }
}
