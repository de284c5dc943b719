import { addHttpIfneeded } from '@/lib/helpers-urls';
import { isEmail } from '@/ui/form/validators';

/** "www.example.org/news" or "example.org", but not "index.php", which is a page of the platform. */
const SITE = /^[^\s/?#:@]+\.(?!php\b)\p{L}{2,}(?=[:/?#]|$)/iu;

/** What people type as the address of a link, which the browser would else look for beside the page. */
export function completeAddress(typed: string): string {
  if (isEmail(typed)) return `mailto:${typed}`;
  return typed.startsWith('//') || SITE.test(typed) ? addHttpIfneeded(typed) : typed;
}

export function completeLink(link: Element): void {
  link.setAttribute('href', completeAddress(link.getAttribute('href')?.trim() ?? ''));
}
