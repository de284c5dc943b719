/** The basket whose documents the list shows, if any. */
export function openBasket() {
  const { BasketID: id, BasketNewsletterID: newsletterId } = window.DocumentView ?? {};
  return id && Number(id) > 0 ? { id, newsletterId: newsletterId || '' } : undefined;
}
