import { foldText } from '../core/fold-text';
import type { Language } from '../core/words';
import type { BaseEntry } from '../data/term-bases';
import type { Place } from '../data/types';

/** In degrees: a click this near a town means the town. */
const NEAR = 0.8;
/** Farther than this from every town, nothing is known of a position. */
const FAR = 25;
const VIEWPORT = 0.3;
const MOST = 8;

const countryOf = ({ country }: Place, language: Language) =>
  new Intl.DisplayNames(language, { type: 'region' }).of(country)!;

function found(formatted_address: string, { lat, lng }: { lat: number; lng: number }) {
  const viewport = {
    north: lat + VIEWPORT,
    south: lat - VIEWPORT,
    east: lng + VIEWPORT,
    west: lng - VIEWPORT,
  };
  return { formatted_address, location: { lat, lng }, viewport };
}

const town = (place: Place, language: Language) =>
  found(`${place.names[language]}, ${countryOf(place, language)}`, place);

/** The towns of the sample world whose name, or whose country's, begins like the text; then the places that people have added. */
export function findByName(places: Place[], entries: BaseEntry[], text: string, language: Language) {
  const wanted = foldText(text.split(',')[0]!.trim());
  const suits = (names: string[]) => wanted !== '' && names.some((name) => foldText(name).startsWith(wanted));
  const byTown = places.filter(({ names }) => suits(Object.values(names)));
  const byCountry = places.filter((place) => suits([countryOf(place, language)]));
  const towns = [...new Set([...byTown, ...byCountry])];
  const added = entries
    .filter(
      ({ value, termsList }) =>
        suits([value, ...termsList]) && !towns.some(({ names }) => names.en === value),
    )
    .map(({ value, lat = 0, lng = 0 }) => found(value, { lat, lng }));
  return [...towns.map((place) => town(place, language)), ...added].slice(0, MOST);
}

/** It knows towns only: elsewhere it tells which is the nearest. */
export function findByPosition(places: Place[], lat: number, lng: number, language: Language) {
  const distance = (place: Place) =>
    Math.hypot(place.lat - lat, (place.lng - lng) * Math.cos((lat * Math.PI) / 180));
  const [nearest] = places.toSorted((one, other) => distance(one) - distance(other));
  if (!nearest || !(distance(nearest) < FAR)) return [];
  const name = nearest.names[language];
  if (distance(nearest) < NEAR) return [town(nearest, language), found(name, nearest)];
  const kilometres = Math.round(distance(nearest) * 11.1) * 10;
  const position = { lat: Number(lat.toFixed(4)), lng: Number(lng.toFixed(4)) };
  return [
    found(language === 'fr' ? `À ${kilometres} km de ${name}` : `${kilometres} km from ${name}`, position),
  ];
}
