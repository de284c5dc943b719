/*
 * Shows a stored analysis in a box of a space and keeps it up to date while it is recomputed. A
 * reload asks for the recomputation; an event then brings the id of the working copy, which is
 * loaded again and again with a pause between. When another event says that the copy is done, the
 * widget returns to the stored id and has its content drawn afresh. The waits for the form and for
 * the analysis each have an owner tied to the widget's, and starting a new wait ends the one
 * before.
 */
import { dialogManager } from '@classic/dialogs/dialog-manager';
import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { describeFailure } from '@classic/shell/io/failure';
import { htmlLabel, T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { showFailure } from '@classic/shell/markup/waiting';
import { whenPresent } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { getModuleRight } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import { editDialogId } from '@classic/space/edit-dialog';
import type { WidgetConfig, WidgetId, WidgetRecord } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';
import { lookPatiently } from '@classic/widget/lab/poll';
import { html } from '@/lib/html';
import { Nlyz } from '@classic/mod/nlyz/analysis';
import type { AnalysisId } from '@classic/mod/nlyz/protocol';
import { recreateSelectorFromData, wireViewerForm } from './form';

interface OfAnalysis {
  analyseId?: AnalysisId;
}

/** A stored analysis in a box. The server draws it; the widget has it recomputed, and wires its form. */
export class qivMyNlyzViewer extends qivSpaceWidget {
  static readonly recreateSelectorFromData = recreateSelectorFromData;

  /** For the portal, which opens the form by itself. A second instance would end the one that shows. */
  static wireWhenOpen(id: WidgetId, dialogId: string): void {
    const shown = widgetManager.getWidgetWithId(id, 'space');
    // A widget of another class under the same id is not used.
    (shown instanceof qivMyNlyzViewer ? shown : new qivMyNlyzViewer(id)).registerToEditDialogOpened(dialogId);
  }

  /**
   * Undefined until a configuration names one. During a recomputation it carries the id of the
   * working copy, with the stored id as its parent.
   */
  analyse?: Nlyz;
  private following?: Owner;
  private awaitingForm?: Owner;

  constructor(id: WidgetId, cfg: WidgetRecord & OfAnalysis = {}) {
    super(id, { ...cfg, canBeReloaded: true });
    this.takeAnalysis(cfg);
    // Ties both listeners to the life of the widget, so that none outlives it.
    const { signal } = this.owner;
    hub.listen(ClassicEvents.NLYZ_ON_ANALYSE_REFRESH, (oldId, newId) => this.onRefresh(oldId, newId), signal);
    hub.listen(
      ClassicEvents.NLYZ_ON_ANALYSE_IS_DONE,
      (done, previous) => this.onDone(done, previous),
      signal,
    );
  }

  /** Its form may have chosen another analysis. */
  applyConfig(config: WidgetConfig & OfAnalysis): void {
    super.applyConfig(config);
    this.takeAnalysis(config);
  }

  createRefreshButton(): HTMLElement | undefined {
    // Recomputing takes the right to edit, so others get no button.
    if (!getModuleRight('nlyz', 'edit')) return undefined;
    return createIconButton('icon-refresh', T('space_reload_item'), () => this.reload(), 'MySpace_refresh');
  }

  /** Has the analysis recomputed. The script of the answer announces it. */
  reload(): void {
    const recompute = () => {
      this.analyse?.refreshAnalyse();
      return true;
    };
    const label = htmlLabel('space_reload_item');
    showConfirmDialog(htmlLabel('warning_long_process'), recompute, label, { validateLabel: label });
  }

  getEditDialog(): DialogPanel | undefined {
    // A form that was opened elsewhere is found by the id of its dialog.
    return super.getEditDialog() ?? dialogManager.getDialogWithId(`widgetEditDialog_${this.id}`);
  }

  /**
   * Waits for the form to appear in the page and then wires it. An earlier wait is ended first, so
   * that one form isn't wired twice.
   */
  registerToEditDialogOpened(dialogId = editDialogId(this)): void {
    this.awaitingForm?.end();
    const { signal } = (this.awaitingForm = new Owner(this.owner.signal));
    whenPresent(`#edit_form #ContainertbV${dialogId}`, () => this.onRenderEditDialog(), signal);
  }

  onRenderEditDialog(): void {
    const dialog = this.getEditDialog();
    if (dialog) wireViewerForm(dialog);
  }

  private takeAnalysis({ analyseId }: OfAnalysis): void {
    // Compares with the stored id while a copy is being computed. If 12 is being redone as 57, a
    // configuration that names 12 changes nothing and the following goes on. Number makes '12' and
    // 12 equal, and an empty id is ignored.
    if (!analyseId || Number(analyseId) === Number(this.analyse?.getPId() ?? this.analyse?.getId())) return;
    this.following?.end();
    this.analyse = new Nlyz(analyseId);
  }

  /**
   * Switches to the copy: with 12 redone as 57, the id becomes 57 and the parent 12. Every viewer
   * hears the event, so one that shows another analysis ignores it.
   */
  private onRefresh(oldId: AnalysisId, newId: AnalysisId): void {
    const { analyse } = this;
    if (!analyse || Number(analyse.getId()) !== Number(oldId)) return;
    analyse.setId(newId);
    analyse.setPId(oldId);
    analyse.setInProgress(true);
    this.follow(analyse);
  }

  /** The answer that finds it done announces that, which ends the following. */
  private follow(analyse: Nlyz): void {
    // One round of following at a time; each round has a fresh owner.
    this.following?.end();
    const owner = (this.following = new Owner(this.owner.signal));
    const delay = qivSpaceWidget.timerForUpdate;
    // Clears the failure from the box before it starts over.
    const retry = () => {
      showFragment(this.contentNode!, html``);
      this.follow(analyse);
    };
    this.setWaitMessage('');
    void lookPatiently({
      owner,
      delay,
      look: async (signal) => {
        await analyse.load(signal);
        // Loading may itself announce the end, and onDone then ends this owner. Going on would put
        // the waiting message over the new content.
        if (owner.hasEnded) return;
        this.setWaitMessage(analyse.getMessageWait() ?? '');
        // A look that succeeds without an end leads to the next round after the delay.
        owner.later(delay, () => this.follow(analyse));
      },
      // Without a content node there is nowhere to show the failure, so it is passed over.
      giveUp: (error) => this.contentNode && showFailure(this.contentNode, describeFailure(error), retry),
    });
  }

  /**
   * Takes the id of the copy and the stored one, for instance 57 and 12, and goes back to 12.
   */
  private onDone(id: AnalysisId, previousId: AnalysisId): void {
    if (!this.analyse || Number(this.analyse.getId()) !== Number(id)) return;
    this.following?.end();
    // The copy that was computed is gone from the server.
    this.analyse = new Nlyz(Number(previousId));
    // The inherited reload fetches the content; the one of this class would ask for another
    // recomputation.
    super.reload();
  }
}
