import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import type { Owner } from '@classic/shell/owner';
import { html } from '@/lib/html';
import Suggestions from '@/ui/core/suggestions';
import { hasFailed, lookUp, type FoundPlace } from './geocoder';
import type { ServiceMap } from './map-service';

async function search(text: string): Promise<FoundPlace[] | undefined> {
  if (!text.trim()) return undefined;
  const answer = await lookUp(text.trim());
  if (hasFailed(answer)) throw new Error(answer.status);
  return answer.results;
}

/** Takes the best place, if it is still wanted once it is found. The answer tells whether there is one. */
type TakeBest = (isWanted: () => boolean) => Promise<boolean>;

/**
 * Puts a field on a map in which places are found by their names. Whoever has something to say to a lookup that is under way
 * runs it himself.
 */
export function addPlaceSearch(
  map: ServiceMap,
  owner: Owner,
  choose: (place: FoundPlace) => void,
  lookBest: (take: TakeBest) => void = (take) => void take(() => true),
) {
  const label = T('geo_find_place');
  const box = createNode(
    html`<div class="gis-map__search print-hide" data-no-input>
      <input
        type="text"
        size="15"
        class="geotw_find_place form-control"
        placeholder="${label}"
        aria-label="${label}"
      />
    </div>`,
  );
  const input = box.querySelector('input')!;
  map.addControl(box);
  const pick = (place: FoundPlace) => {
    input.value = place.formatted_address;
    choose(place);
  };
  const suggestions = new Suggestions<FoundPlace>(input, {
    search,
    pick,
    labelOf: (place) => place.formatted_address,
    takesFirst: true,
    nothing: T('geo_no_place'),
    failed: T('geo_lookup_failed'),
    width: 260,
  });
  owner.onEnd(() => suggestions.destroy());
  // Enter before the list is there takes the best place, and sends neither the form nor the dialog around the map.
  const takeBest: TakeBest = async (isWanted) => {
    const text = input.value;
    const [best] = (await search(text).catch(() => undefined)) ?? [];
    // Of two names the later one counts.
    if (owner.hasEnded || input.value !== text || !isWanted()) return true;
    if (best) pick(best);
    else input.dispatchEvent(new Event('input'));
    return best !== undefined;
  };
  input.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter') return;
    event.preventDefault();
    event.stopPropagation();
    suggestions.close();
    lookBest(takeBest);
  });
  return input;
}
