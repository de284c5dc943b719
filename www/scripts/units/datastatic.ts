/*
 * Collects six functions for pack sources and elements from two modules, hands them to `publish`
 * under their own names and exports what that returns.
 */
import { packsource_makeGetElement, packsource_makeSetAttributes } from '@classic/mod/data/element-tools';
import {
  packsource_click_action_entry,
  packsource_click_entry,
  packsource_search,
  packsource_test_authentification,
} from '@classic/mod/data/pack-source';
import { publish } from '@classic/shell/publish';

export default publish({
  packsource_test_authentification,
  packsource_search,
  packsource_makeGetElement,
  packsource_makeSetAttributes,
  packsource_click_entry,
  packsource_click_action_entry,
});
