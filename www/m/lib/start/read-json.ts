/**
 * Reads what the page may have asked for already in a `<link rel="preload">`. Browsers take that answer only for a
 * request without headers of its own.
 */
export async function readJson(url: string): Promise<Record<string, unknown>> {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`${url} can't be read: ${response.status}`);
  return JSON.parse((await response.text()) || '{}') as Record<string, unknown>;
}
