/*
 * Publishes the lab toolkit after the tab view unit: widgets such as the page list, tab view, tag
 * cloud and tooltip, with helpers for dates, user cards, actions and value filters. The map unit
 * and several space units import it so that these names are published before their own.
 */
import './qivTabView';
import { publish } from '@classic/shell/publish';
import { processAction } from '@classic/widget/lab/actions';
import { buildInfoHeader, capFirstLetter, viewUserProfile } from '@classic/widget/lab/cards';
import { toQivDate, validDate } from '@classic/widget/lab/dates';
import { LabDateRange } from '@classic/widget/lab/lab-date-range';
import {
  LabPageList,
  LT_DOC_TYPE_STD,
  LT_DOC_TYPE_TWEET,
  LT_MAX_WIDTH,
  LT_PAGE_SIZE,
} from '@classic/widget/lab/lab-page-list';
import { LabTabView, updateDetailTab } from '@classic/widget/lab/lab-tab-view';
import { LabTagCloud } from '@classic/widget/lab/lab-tag-cloud';
import { hideLabTooltip, LabTooltip } from '@classic/widget/lab/lab-tooltip';
import { isValueFiltered } from '@classic/widget/lab/value-filter';

/**
 * The LT_ constants come from the page list module, so a page reads the same values as
 * LabPageList's own module exports.
 */
export default publish({
  LabDateRange,
  LabPageList,
  LabTabView,
  LabTagCloud,
  LabTooltip,
  LT_DOC_TYPE_STD,
  LT_DOC_TYPE_TWEET,
  LT_MAX_WIDTH,
  LT_PAGE_SIZE,
  buildInfoHeader,
  capFirstLetter,
  hideLabTooltip,
  isValueFiltered,
  processAction,
  toQivDate,
  updateDetailTab,
  validDate,
  viewUserProfile,
});
