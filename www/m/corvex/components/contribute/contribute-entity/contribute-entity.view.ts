import { Consts } from '@/consts';
import EntityConfiguration, {
  type EntityWizardSuccess,
} from '@/corvex/components/entity/entity-wizard/entity-wizard.view';
import Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { coverPage } from '@/lib/navigation/steps';
import { isOutOfSight } from '@/lib/screen';
import InputGuard from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import EntityFinishDialogView from '@/corvex/components/contribute/contribute-finish/entity-finish-dialog.view';
import ContributeStarter from '@/corvex/components/contribute/contribute-starter/contribute-starter.view';

export interface ContributeEntityOptions {
  /** The title to begin with. */
  entityName?: string | false;
}

const mayAdd = () => checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_ADD);

/** Adds to the knowledge base by the entity wizard. Triggers "document:created" when the user is through with one. */
export default class ContributeEntityView extends ContributeStarter<ContributeEntityOptions> {
  declare private entityName?: string | false;
  declare private wizard?: EntityConfiguration;

  get contributeType() {
    return 'entity' as const;
  }

  preinitialize({ entityName }: ContributeEntityOptions = {}) {
    this.entityName = entityName;
  }

  events() {
    return { 'click .js-cancel': 'goBack', 'click .js-create': 'submit' };
  }

  onRender() {
    this.guard.noteSave();
    if (!mayAdd()) return;
    const model = new Entity({ title: this.entityName || '' });
    const wizard = new EntityConfiguration({ model, checkUnicityOnInit: true });
    this.listenTo(wizard, {
      'step:change': ({ step }: { step: string }) => {
        const isFilling = step === 'configuration';
        this.$('.js-actions').toggleClass('contribute-actions--away', !isFilling);
        const cover = { goBack: () => this.goBack(), element: this.el };
        this.own(isFilling ? coverPage(cover) : undefined, 'cover');
      },
      'form:submit': this.submit,
      success: ({ data }: EntityWizardSuccess) => this.finish(data),
    });
    this.wizard = wizard;
    this.showChildView('form', wizard);
  }

  async submit(): Promise<void> {
    const { wizard } = this;
    if (this.isInProgress || !wizard) return;
    this.setInProgress(true);
    const isDone = await this.hold(wizard.submit());
    this.setInProgress(false);
    // What the form says itself, whoever has gone on to another tab doesn't see.
    if (!isDone && isOutOfSight(this.el))
      SnackBarModule().error(t('main:entity.configuration-dialog.flash.fail', { title: wizard.getTitle() }));
  }

  /** What is typed in the form is heard, and the name that it opens with stands in the address. */
  protected holdsInput(): boolean {
    return false;
  }

  /** From the form to the choice of a type. */
  private goBack(): boolean | Promise<boolean> {
    return !this.isInProgress && InputGuard.leave(this.el, () => void this.render());
  }

  cancel(): void {
    this.wizard?.goBack();
  }

  protected title(): string {
    const name = this.entityName;
    return name
      ? t('main:contribute.entity.title.entityName', { name })
      : t('main:contribute.entity.title.default');
  }

  protected actions() {
    if (!mayAdd())
      return html`<p class="contribute-actions__note">${t('main:contribute.entity.message.noRight')}</p>`;
    return html`<button type="button" class="btn js-cancel">
        ${t('main:contribute.entity.action.cancel')}
      </button>
      <button type="button" class="btn btn-raised btn-primary js-create">
        ${t('main:contribute.entity.action.create')}
      </button>`;
  }

  /** However the dialog closes, an empty form follows: the filled one would go on changing the new entity. */
  private finish(entity: Entity): void {
    this.guard.noteSave();
    this.own(undefined, 'cover');
    const thanks = new EntityFinishDialogView({ model: entity });
    const goOn = () => {
      if (this.isDestroyed()) return;
      this.entityName = false;
      this.render();
      this.trigger('document:created');
    };
    if (thanks.tellElsewhere(this.el)) goOn();
    else this.listenTo(this.own(thanks.open(), 'finish'), 'destroy', goOn);
    this.trigger(Events.VIEW_SUCCESS);
  }
}
