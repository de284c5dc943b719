const BUSY = '[aria-busy="true"]';

/** Waits for what is on its way into a form, such as a file. */
export function whenSettled(form: Element): Promise<void> {
  return new Promise((resolve) => {
    const observer = new MutationObserver(() => look());
    function look(): void {
      if (form.querySelector(BUSY)) return;
      observer.disconnect();
      resolve();
    }
    observer.observe(form, { subtree: true, childList: true, attributeFilter: ['aria-busy'] });
    look();
  });
}
