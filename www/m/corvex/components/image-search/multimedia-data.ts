/** What the platform keeps with each picture of a document: "src=…&id=…", its parts encoded. */
export interface MultimediaData {
  src?: string;
  [name: string]: string | undefined;
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    // A stray "%" stands for itself.
    return text;
  }
}

export function getAttributesFromQivMMData(text: string | null | undefined): MultimediaData {
  const pairs = (text ?? '').split('&').map((piece) => piece.split('='));
  return Object.fromEntries(
    pairs.flatMap(([name, value]) => (value === undefined ? [] : [[decode(name!), decode(value)]])),
  );
}

/** The name of a picture's file; an address that ends in none is named by what makes it its own. */
export function fileNameOf(address: string | undefined): string {
  if (!address) return '';
  if (!URL.canParse(address)) return address.split(/[?#]/)[0]!.split('/').at(-1)!;
  const { pathname, search } = new URL(address);
  return pathname.split('/').at(-1) || search || pathname;
}
