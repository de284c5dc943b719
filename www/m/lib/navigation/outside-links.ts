/**
 * Texts of users and of the platform lead to other sites, which open beside the page: in its place, one would end all that
 * is open there. In the phone app, the page's base is the platform.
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
