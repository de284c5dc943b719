/** One line of a CSV file. Only the values that need it are quoted: a semicolon could be taken for what separates them. */
export const csvLine = (values: readonly string[]): string =>
  values.map((value) => (/[",;\r\n]/.test(value) ? `"${value.replaceAll('"', '""')}"` : value)).join(',');
