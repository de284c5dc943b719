export const upper = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** French joins "de" and "à" with the article that follows, and "de" with a vowel. */
export function de(text: string): string {
  if (text.startsWith('le ')) return `du ${text.slice(3)}`;
  if (text.startsWith('les ')) return `des ${text.slice(4)}`;
  return /^[aeiouhéè]/i.test(text) ? `d’${text}` : `de ${text}`;
}

export function a(text: string): string {
  if (text.startsWith('le ')) return `au ${text.slice(3)}`;
  return text.startsWith('les ') ? `aux ${text.slice(4)}` : `à ${text}`;
}

/** A French subject as a heading. */
export const heading = (text: string) => upper(text.replace(/^(le|la|les) |^l’/, ''));
