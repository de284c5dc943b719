const NUMBER = String.raw`(?:25[0-5]|2[0-4]\d|1?\d?\d)`;
const BLOCKS = String.raw`(?:127|10)\.${NUMBER}|172\.(?:1[6-9]|2\d|3[01])|192\.168`;
const PRIVATE_NUMBERS = new RegExp(String.raw`(?<!\d)(?:${BLOCKS})\.${NUMBER}\.${NUMBER}(?!\d)`);

/** What browsers make of it: "0x7f.1" is a loopback address too. */
function hostOf(address: string): string {
  const whole = address.includes('://') ? address : `http://${address}`;
  return URL.canParse(whole) ? new URL(whole).hostname : '';
}

/** A name counts where it ends: "www.localnews.example" isn't in ".local". */
const names = (text: string, name: string) =>
  text
    .split(name.toLowerCase())
    .slice(1)
    .some((rest) => !/^[\w-]/.test(rest));

/** Whether an address stays clear of the platform's own network, also where it only passes another one on. */
export function isPublicAddress(address: string, { suffix = '', server = '' } = {}): boolean {
  const text = `${address} ${hostOf(address)}`.toLowerCase();
  const internal = ['.localnet', '.local', 'localhost', '[::1]', suffix, hostOf(server)].filter(Boolean);
  return !PRIVATE_NUMBERS.test(text) && !internal.some((name) => names(text, name));
}
