import { foldText } from '../core/fold-text';
import type { Row, Table } from '../core/table';
import { words } from '../core/words';

interface Group extends Row {
  name: string;
}

/** Whoever puts something into a group knows it by its name alone: two of one name couldn't be told apart. */
export const refuseTakenName = (groups: Table<Group>, { id, name }: Group) =>
  groups.find((other) => other.id !== id && foldText(other.name) === foldText(name)) &&
  words('Another group has this name.', 'Un autre groupe porte ce nom.');
