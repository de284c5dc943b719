/** The path of the browser that tests and measurements drive. */
export function chromium(): string;
