/*
 * Registers the contribution, timeline, search, notification, question and user widgets with the
 * space factory, then publishes their classes.
 */
import './qivSpaceWidget';
import { publish } from '@classic/shell/publish';
import { addWidgetKinds } from '@classic/space/factory';
import { ContributeWidget } from '@classic/space/kinds/conso/contribute';
import { ContributeForm } from '@classic/space/kinds/conso/contribute-form';
import { MyKmSearchWidget } from '@classic/space/kinds/conso/km-search';
import { qivKMTimeline, qivNotification } from '@classic/space/kinds/conso/notification';
import { Questions } from '@classic/space/kinds/conso/questions';
import { UserSearch } from '@classic/space/kinds/conso/user-search';

// Keys here are kind names and may differ from the published ones: Contribute maps to
// ContributeWidget, and KMTimeline to qivKMTimeline.
addWidgetKinds({
  Contribute: ContributeWidget,
  KMTimeline: qivKMTimeline,
  MyKmSearch: MyKmSearchWidget,
  Notifications: qivNotification,
  Questions,
  UserSearch,
});

/**
 * ContributeForm is published but not registered, so the call above adds no kind for it.
 */
export default publish({
  ContributeForm,
  ContributeWidget,
  MyKmSearchWidget,
  qivKMTimeline,
  qivNotification,
  Questions,
  UserSearch,
});
