/*
 * Offers the monitoring sections that the user's rights allow and opens the one a request names.
 * Two of them are pages from the server, the performance section is a full-screen component, and
 * the consumption section is imported on demand. `display` notes the month and the current section
 * before it opens anything, and the consumption page receives the module itself, from which it can
 * read `monthShift`.
 */
import { createComponentFullScreen } from '@classic/bridges/components';
import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { Module, renamePlace, type SectionRecords } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { pageView } from '@classic/page/page-view';
import { getModuleRight } from '@classic/shell/settings';
import { lazy } from '@/lib/lazy';

const loadConsumption = lazy(() => import('./consumption-page'));

const KEY = 'monitoring';

/** What the platform's work costs and brings. */
export class MonitoringModule extends Module {
  static readonly NAME = 'MonitoringModule';

  /** The month whose consumption shows: 0 is the current one, -1 the one before. */
  monthShift = 0;

  constructor() {
    super({ key: KEY, isSplitted: false, sections: {} });
    this.fullClientSideModule = true;
    // The rights are read once, here; a later change of them doesn't alter the sections of this
    // instance.
    const administersDocuments = getModuleRight('diff', 'admin');
    const serverPage = (key: string, text: string): SectionRecords => ({
      [key]: {
        text,
        onclick() {
          pageView.requestContent(`mod=${KEY}&action=a_${key}`, { pos: 'right' });
          // A reload leads to no action.
          renamePlace({ mod: KEY, section: key });
        },
      },
    });
    // A missing right spreads `false`, which adds no key. `consumption` has no condition, and
    // `display` relies on that for its last resort.
    this.setSections({
      ...(administersDocuments &&
        getModuleRight('coll', 'admin') && {
          performance: { text: T('section_performance'), onclick: () => this.showPerformance() },
          ...serverPage('list_subjects', T('monitoring_list_subjects')),
        }),
      ...(administersDocuments && serverPage('list_sections', T('monitoring_list_sections'))),
      consumption: { text: T('consumption_title'), onclick: () => this.IHConsumption() },
    });
  }

  display(request: NavigationRequest = {}): void {
    const { section, month } = request;
    // A request without a month keeps the one chosen before; text that isn't a number leads back
    // to the current month.
    if (month) this.monthShift = Number(month) || 0;
    const { performance, consumption } = this.sections;
    // A section that is unknown, or not offered for lack of rights, falls back to performance, and
    // without that to consumption.
    const { key, onclick } = this.sections[section ?? ''] ?? performance ?? consumption!;
    this.currentSection = key;
    // Called directly because the section's `onclick` passes no request, and its further fields
    // would be lost.
    if (key === 'performance') this.showPerformance(request);
    else onclick?.call(this);
  }

  /** What lay over the panes has ended with the change of context. */
  resume(request: NavigationRequest): void {
    // The other sections are left as they are.
    if (request.section === 'performance') this.display(request);
  }

  IHConsumption(): void {
    const { right } = this.enter({ mod: KEY, section: 'consumption' }, false);
    void loadInto(right, async () => (await loadConsumption())(this));
  }

  /** The other fields tell what the user has asked there. */
  private showPerformance({ url: _url, action: _action, ...place }: NavigationRequest = {}): void {
    // `mod` and `section` come last, so the fields of the request can't override them.
    this.enter({ ...place, mod: KEY, section: 'performance' }, false);
    void createComponentFullScreen({
      module: 'corvex',
      component: 'roi-source',
      componentName: 'RoiSource',
      containerId: 'admin-platform-performance',
    });
  }
}
