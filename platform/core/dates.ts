export const isoDate = (seconds: number) => new Date(seconds * 1000).toISOString();
