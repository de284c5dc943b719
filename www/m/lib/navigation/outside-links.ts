/**
 * Links to other sites, in texts of users and of the platform, open in another tab: in place of the page, the site would end
 * all that is open there. In the phone app only `baseURI` names the platform, not the page's address.
 */
export function followOutsideLinks(): void {
  const open = ({ target }: Event) => {
    const link =
      target instanceof Element && target.closest<HTMLAnchorElement>('a[href^="http"]:not([target])');
    if (!link || link.isContentEditable || link.origin === new URL(document.baseURI).origin) return;
    Object.assign(link, { target: '_blank', rel: 'noopener noreferrer' });
  };
  window.addEventListener('click', open, true);
}
