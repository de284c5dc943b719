import { Consts } from '@/consts';
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import { lazy } from '@/lib/lazy';
import { mainChannel } from '@/message-channels';
import CompanyViewerView, {
  mayEditCompanies,
} from '@/fenwold/harrowby/components/company-viewer/views/company-viewer.view';
import NoAccessView from '@/fenwold/harrowby/components/main-layout/views/no-access.view';

const loadForm = lazy(() => import('@/fenwold/harrowby/components/company-viewer/views/company-edit.view'));

/** A company, or the form that edits it. */
export default class CompanyState extends BaseStateModule {
  getMainView() {
    if (this.entry.type !== Consts.TYPE_COMPANY_EDIT) return CompanyViewerView;
    return mayEditCompanies() && this.entry.cfg.id ? loadForm : NoAccessView;
  }

  /** The state that the company was opened from; an empty text when it stands alone. */
  getType(): string {
    return mainChannel.request('states:getRoutePathContext').at(-2)?.type ?? '';
  }
}
