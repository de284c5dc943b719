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

/** Puts a field on a map in which places are found by their names. */
export function addPlaceSearch(map: ServiceMap, owner: Owner, choose: (place: FoundPlace) => void) {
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
  input.addEventListener('keydown', async (event) => {
    if (event.key !== 'Enter') return;
    event.preventDefault();
    event.stopPropagation();
    const [best] = (await search(input.value).catch(() => undefined)) ?? [];
    if (best && !owner.hasEnded) pick(best);
    else input.dispatchEvent(new Event('input'));
  });
  return input;
}
