import { Consts } from '@/consts';
import BreadcrumbView, { type BreadcrumbOptions } from '@/corvex/components/breadcrumb/breadcrumb.view';
import type { NavLinkEntry } from '@/corvex/components/breadcrumb/navlink.view';
import { Model } from '@/lib/mvc';

interface ClassicBreadcrumbOptions extends BreadcrumbOptions {
  goBackButtonLabel?: string | false;
}

/** The breadcrumb of a portal's page inside a classic page, which may begin with the way back to that. */
export default class ClassicBreadcrumbView extends BreadcrumbView<ClassicBreadcrumbOptions> {
  buildNavlinkEntries(): void {
    super.buildNavlinkEntries();
    const { goBackButtonLabel: name } = this.options;
    if (name)
      this.navlinkEntries.unshift(
        new Model<NavLinkEntry>({ name, type: Consts.TYPE_GO_BACK, icon: 'icon-home' }),
      );
  }

  getAdditionalNavLinksNb(): number {
    return this.options.goBackButtonLabel ? 1 : super.getAdditionalNavLinksNb();
  }

  updateLabel(): void {
    // The way back shows also when it is the only link.
    if (!this.options.goBackButtonLabel) super.updateLabel();
  }
}
