/** Takes away the indentation that lines have from the place where they stood. */
export default function outdent(text: string): string {
  const [first, ...rest] = text.trim().split('\n');
  const depth = Math.min(...rest.filter((line) => line.trim()).map((line) => line.search(/\S/)));
  return [first, ...rest.map((line) => line.slice(depth))].join('\n');
}
