/* Makes records of a sheet, and proposes how to look at them. */

export interface SheetCell {
  /** The number of its column. */
  index?: number;
  value?: string | number | boolean | null;
}

export interface Sheet {
  /** Only those that hold something. */
  rows?: { index?: number; cells?: SheetCell[] }[];
}

export type SheetRecord = Record<string, SheetCell['value']>;

/** The rows below the first one, which names the columns. */
export function normalizeSheet({ rows = [] }: Sheet): SheetRecord[] {
  const [head, ...others] = rows;
  const names = new Map((head?.cells ?? []).map(({ index, value }) => [index, value]));
  return others.map(({ cells = [] }) => {
    const record: SheetRecord = {};
    for (const { index, value } of cells) {
      const name = names.get(index);
      if (name) record[String(name)] = value;
    }
    return record;
  });
}

/** The first two attributes against each other. */
export function smartConf([first = {}]: readonly SheetRecord[]): { rows?: string[]; cols?: string[] } {
  const [row, column] = Object.keys(first);
  return { ...(row !== undefined && { rows: [row] }), ...(column !== undefined && { cols: [column] }) };
}
