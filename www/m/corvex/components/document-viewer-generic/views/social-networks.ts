/** The names under which the platform's configuration knows the networks. */
export const KNOWN_NETWORKS = [
  'email',
  'twitter',
  'facebook',
  'googleplus',
  'linkedin',
  'pinterest',
  'stumbleupon',
  'pocket',
  'whatsapp',
  'viber',
  'messenger',
  'vkontakte',
  'telegram',
  'line',
  'rss',
  'yammer',
] as const;

/**
 * Derived from the array, so a name added there is at once allowed as a key of NETWORKS, and a
 * name missing there is refused by the type check.
 */
export type NetworkName = (typeof KNOWN_NETWORKS)[number];

/**
 * `label` becomes the button's tooltip and accessible name, and `icon` completes the class
 * `icon-…`. `share` expects an address that is already encoded.
 */
interface Network {
  label: string;
  icon: string;
  /** The page on which the network takes an address; without one, its own script does that. */
  share?(address: string): string;
}

/** Those that take addresses: some of the others have closed since. */
export const NETWORKS: Partial<Record<NetworkName, Network>> = {
  email: { label: 'E-mail', icon: 'mail', share: (address) => `mailto:?body=${address}` },
  twitter: {
    label: 'X',
    icon: 'brand-x',
    share: (address) => `https://twitter.com/intent/tweet?url=${address}`,
  },
  facebook: {
    label: 'Facebook',
    icon: 'brand-facebook',
    share: (address) => `https://www.facebook.com/sharer/sharer.php?u=${address}`,
  },
  linkedin: {
    label: 'LinkedIn',
    icon: 'brand-linkedin',
    share: (address) => `https://www.linkedin.com/sharing/share-offsite/?url=${address}`,
  },
  pinterest: {
    label: 'Pinterest',
    icon: 'brand-pinterest',
    share: (address) => `https://www.pinterest.com/pin/create/button/?url=${address}`,
  },
  whatsapp: {
    label: 'WhatsApp',
    icon: 'brand-whatsapp',
    // The address is the text of the message itself here, as for Viber, and not a parameter meant
    // for links.
    share: (address) => `https://wa.me/?text=${address}`,
  },
  viber: { label: 'Viber', icon: 'phone', share: (address) => `viber://forward?text=${address}` },
  messenger: {
    label: 'Messenger',
    icon: 'brand-messenger',
    // Since this doesn't begin with https:, the view assigns it to the window's location instead
    // of opening a new window.
    share: (address) => `fb-messenger://share?link=${address}`,
  },
  vkontakte: { label: 'VK', icon: 'brand-vk', share: (address) => `https://vk.com/share.php?url=${address}` },
  telegram: {
    label: 'Telegram',
    icon: 'brand-telegram',
    share: (address) => `https://t.me/share/url?url=${address}`,
  },
  line: {
    label: 'LINE',
    icon: 'brand-line',
    share: (address) => `https://social-plugins.line.me/lineit/share?url=${address}`,
  },
  yammer: { label: 'Yammer', icon: 'messages' },
};
