/*
 * Offers the scenarios as a REST resource whose read rule refuses those with a negative `active`.
 */
import { resource } from '../core/resource';
import { createScenarios, type Scenario } from '../data/collection';

declare module '../core/resource' {
  interface Resources {
    scenarios: Scenario;
  }
}

export default resource('scenarios', {
  type: 'Scenario',
  rows: createScenarios,
  read: ({ active }) => active >= 0,
});
