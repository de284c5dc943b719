/*
 * Registers the PageDiff widget with the space factory, then publishes it.
 */
import './qivSpaceWidget';
import { publish } from '@classic/shell/publish';
import { addWidgetKinds } from '@classic/space/factory';
import { PageDiff } from '@classic/space/kinds/page-diff/page-diff';

// The factory's key is MyPageDiff, whereas the published name is PageDiff.
addWidgetKinds({ MyPageDiff: PageDiff });

export default publish({ PageDiff });
