import type { Id } from '@/lib/mvc';
import Chip from '@/ui/Chip/Chip.view';
import ChipList from '@/ui/Chip/ChipList.view';

export interface Chosen {
  id: Id;
  /** Unknown while it is asked for. */
  name?: string;
}

/** What an editor's value consists of, as chips that can be removed. */
export const chosenChips = (chosen: readonly Chosen[], onRemove: (id: Id) => void): ChipList =>
  new ChipList({
    children: chosen.map(
      ({ id, name }) => new Chip({ label: name || '…', onRequestDelete: () => onRemove(id) }),
    ),
  });
