import type Hashtags from '@/corvex/collections/hashtags.coll';
import type Sources from '@/corvex/collections/sources.coll';
import { steerToForm } from '@/corvex/helpers/source-catalogue';
import { openForm } from '@/corvex/helpers/model-dialogs';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { createReportDialog } from '@/corvex/helpers/sources-report-helper';
import Source from '@/corvex/models/source.model';
import '@/corvex/stores/scenario.store';
import { step } from '@/corvex/stores/store';
import { Events } from '@/events';
import { loadClassicUnit } from '@/lib/classic';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { mergeList, restUrl, type Id } from '@/lib/mvc';
import { tellSignedOut } from '@/lib/quietly';
import { ask, reasonOf } from '@/lib/server';
import { mainChannel, ventChannel } from '@/message-channels';
import confirmed from '@/ui/Dialog/confirmed';
import { holdFor, holdPressed } from '@/ui/core/hold';
import { notePlace } from '@/ui/core/refusals';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { canOpen, canSwitch, mayDelete, mayEdit } from './rights';

const loadHashtagDialog = lazy(() => import('./hashtag-dialog.view'));

const snackBar = SnackBarModule();

const counted = (count: number, singular: string, plural: string) =>
  count > 1 ? `${count} ${plural}` : singular;

/** Names the active scenarios that ask no other source: the platform pauses them with the deletion, as they would ask all. */
async function namePaused(sources: readonly Source[]): Promise<string> {
  const going = new Set(sources.filter((source) => !source.get('readOnly')).map(({ id }) => String(id)));
  try {
    const scenarios = await step((asked) =>
      mainChannel.request('store:scenario:getCollection', { ...asked, all: true }),
    );
    const paused = scenarios.filter((scenario) => {
      const { active = 0, sources: asked = [] } = scenario.attributes;
      return active > 0 && asked.length > 0 && asked.every((id) => going.has(String(id)));
    });
    const names = paused.map((scenario) => scenario.get('name')).join(', ');
    return names && ` ${t('korvane:cairnel:sourceList.delete-pauses', { names })}`;
  } catch {
    return '';
  }
}

/** The ids of the chosen hashtags, with what others have done to those of the source since the list was read. */
async function withOthers(chosen: Hashtags, source: Source): Promise<Id[]> {
  const wanted = chosen.map(({ id }) => id!);
  const before = source.get('tags').map(({ id }) => id!);
  try {
    const { tags } = await ask<{ tags: object[] }>(restUrl(`/sources/${encodeURIComponent(source.id!)}`));
    Source.findOrCreate({ id: source.id, tags }, { parse: true });
    return mergeList(wanted, before, tags);
  } catch {
    return wanted;
  }
}

/** What can be done with the sources of a list. Rows show a change at once, and go back when it is refused. */
export default class SourceActions {
  constructor(
    private readonly list: Sources,
    /** Has the list show what the server holds. */
    private readonly reload: () => void,
    /** What in the list acts on these sources. */
    private readonly controlsOf: (sources: readonly Source[]) => HTMLElement[],
  ) {}

  async toggleSourceAction({
    model: sources,
    status,
  }: {
    model: readonly Source[];
    status: boolean;
  }): Promise<void> {
    const before = sources.filter(canSwitch).map((source) => [source, source.get('status')] as const);
    const show = () => {
      for (const [source] of before) source.set({ status: status ? 1 : 0 });
    };
    show();
    try {
      const saving = mainChannel.request(Events.SOURCE_TOGGLE, { model: sources, status });
      // Of two changes under way, the server might take the first one last.
      const { error = 0 } = (saving && (await holdPressed(saving))) ?? {};
      if (error < 1) {
        // Pages that were asked for meanwhile may bring the state before.
        show();
        if (this.list.isLoadingPage()) this.reload();
        return;
      }
      const singular = t('korvane:cairnel:snackbar.toggle-error-singular');
      snackBar.error(counted(error, singular, t('korvane:cairnel:snackbar.toggle-error-plural')));
      // The answer doesn't say which.
      this.reload();
    } catch (response) {
      for (const [source, former] of before) source.set({ status: former });
      snackBar.error(this.explain(t('korvane:cairnel:snackbar.toggle-failed'), response));
    }
  }

  /** Opens a source's form in the catalogue of its server. */
  async editSourceAction(source: Source): Promise<void> {
    if (!canOpen(source)) return;
    const { SourceExplorer } = await loadClassicUnit('qivSSourceExplorer');
    const isShown = await SourceExplorer.focusCairnelMenu(steerToForm(source.get('serverId'), source.id!));
    if (isShown) ventChannel.trigger(Events.SOURCE_EDIT, source);
  }

  async deleteSourcesAction(sources: readonly Source[]): Promise<void> {
    if (!mayDelete()) return;
    const values = { count: sources.length, name: sources[0]?.get('name') };
    const reading = holdFor(namePaused(sources), this.controlsOf(sources));
    const paused = await whileLoading(reading);
    const question = {
      title: t('korvane:cairnel:sourceList.delete-source'),
      message: t('korvane:cairnel:sourceList.delete-source-confirm', values) + paused,
      confirmLabel: t('main:common.delete'),
    };
    if (!(await confirmed(question))) return;
    const deleting = mainChannel.request(Events.SOURCE_DELETE, sources);
    const isAnswered = await this.tellCount(deleting, sources, {
      singular: t('korvane:cairnel:snackbar.delete-singular'),
      plural: t('korvane:cairnel:snackbar.delete-plural'),
      failed: t('korvane:cairnel:snackbar.delete-failed'),
      also: paused,
    });
    // The sources stay chosen for another try.
    if (!isAnswered) return;
    ventChannel.trigger(Events.SOURCE_TREE_REFRESH);
    this.reload();
  }

  async resetSourcesAction(sources: readonly Source[]): Promise<void> {
    if (!mayEdit()) return;
    const title = t('korvane:cairnel:sourceList.menu-reset');
    const message = t('korvane:cairnel:sourceList.menu-reset-confirm', { count: sources.length });
    if (!(await confirmed({ title, message, confirmLabel: title }))) return;
    await this.tellCount(mainChannel.request(Events.SOURCE_RESET, sources), sources, {
      singular: t('korvane:cairnel:snackbar.reset-singular'),
      plural: t('korvane:cairnel:snackbar.reset-plural'),
      failed: t('korvane:cairnel:snackbar.reset-failed'),
    });
  }

  /** The user wants other hashtags for a row. His choice stays open until they are saved. */
  onTagUpdate(hashtags: Hashtags, source: Source, waitFor?: (request: PromiseLike<unknown>) => void): void {
    const tell = notePlace();
    const save = async () => {
      const problem = await this.saveHashtags(source.id!, await withOthers(hashtags, source));
      if (!problem) return;
      tell(undefined, problem);
      throw new Error(problem);
    };
    const saving = save();
    waitFor?.(saving);
    // It has been told.
    saving.catch(() => {});
  }

  async showHashtagDialog(sources: readonly Source[]): Promise<void> {
    if (!mayEdit()) return;
    const save = async (hashtags: Id[]) => {
      const problem = await this.saveHashtags(
        sources.map(({ id }) => id!),
        hashtags,
      );
      if (!problem) this.reload();
      return problem;
    };
    await openForm(loadHashtagDialog, {
      title: t('korvane:cairnel:sourceList.add-hashtags'),
      confirmLabel: t('main:common.add'),
      customClassName: 'source-hashtag-dialog',
      cancelButton: false,
      waitOnConfirm: true,
      childViewOptions: { save },
    });
  }

  async exploreSourceAction(source: Source): Promise<void> {
    (await loadClassicUnit('qivSourceGlobals')).showSourceProfile(source.id!, 'indexed');
  }

  async usageSourceAction(source: Source): Promise<void> {
    (await loadClassicUnit('qivSourceGlobals')).showSourceUseMap(source.id!);
  }

  async supportSourceAction(source: Source): Promise<void> {
    (await loadClassicUnit('qivSourceGlobals')).showSourceSupport(source.id!, source.get('sourceKey'));
  }

  async createSourceReportAction(source: Source): Promise<void> {
    const now = new Date();
    await createReportDialog({
      ticketDate: now,
      ticketDateModification: now,
      sourceKey: source.get('sourceKey'),
      sourceName: source.get('name'),
      sourceMode: source.get('mode').label,
    });
  }

  /** Answers what went wrong, if anything did. */
  private async saveHashtags(sourceIds: Id | Id[], hashtags: Id[]): Promise<string | undefined> {
    try {
      await step((asked) =>
        mainChannel.request('store:source:updateTag', { ...asked, data: { sourceIds, hashtags } }),
      );
    } catch (response) {
      return this.explain(t('korvane:cairnel:snackbar.hashtags-failed'), response);
    }
    ventChannel.trigger(Events.SOURCE_TREE_REFRESH);
    snackBar.success(t('korvane:hashtags.updated'));
    return undefined;
  }

  /** The server answers how many sources it has handled, or why it has handled none. Answers whether it did. */
  private async tellCount(
    request: PromiseLike<number | string> | number,
    sources: readonly Source[],
    {
      singular,
      plural,
      failed,
      also = '',
    }: Record<'singular' | 'plural' | 'failed', string> & { also?: string },
  ): Promise<boolean> {
    try {
      const answer = await holdFor(Promise.resolve(request), this.controlsOf(sources));
      const [asked, count] = [sources.length, Number(answer)];
      if (!(count >= 1)) snackBar.error(Number.isNaN(count) && typeof answer === 'string' ? answer : failed);
      else if (count >= asked) snackBar.success(counted(count, singular, plural) + also);
      else {
        const rest = t('korvane:cairnel:snackbar.left-out', { count: asked - count });
        snackBar.warning(`${counted(count, singular, plural)} ${rest}${also}`);
      }
      return true;
    } catch (response) {
      snackBar.error(this.explain(failed, response));
      return false;
    }
  }

  /** What failed, and why where the server says so. A colleague may have deleted a source: the list shows it no longer. */
  private explain(what: string, response: unknown): string {
    if (tellSignedOut(response)) return what;
    const reason = reasonOf(response);
    if (reason) this.list.renewPage();
    return `${what} ${reason}`.trim();
  }
}
