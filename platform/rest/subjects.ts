/*
 * Offers the subjects as a REST resource whose read rule refuses those with a negative `active`.
 */
import { resource } from '../core/resource';
import { createSubjects, type Subject } from '../data/collection';

declare module '../core/resource' {
  interface Resources {
    subjects: Subject;
  }
}

export default resource('subjects', {
  type: 'Subject',
  rows: createSubjects,
  read: ({ active }) => active >= 0,
});
