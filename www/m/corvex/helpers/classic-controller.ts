import { hasModule, loadModule } from '@/lib/modules';

interface ClassicPage {
  getCurrentContext(): { splitted?: boolean } | undefined;
  reload(settings: { pos: 'left' | 'right' | 'both' }): unknown;
  reloadPage(): unknown;
}

/** The controller of the classic pages, as far as the front-end asks it for something. */
export interface ClassicController {
  getY(): { use(...unitsAndCallback: (string | (() => void))[]): void };
  getView(): ClassicPage;
  /** Opens the window of the user's background jobs. */
  qWindow(): void;
}

const LOADER = 'qiv_loader';

/** The controller of the classic page around the front-end, if there is one. */
export const getClassicController = () => (window as { Qiv?: ClassicController }).Qiv;

export const hasClassicPages = () => getClassicController() !== undefined || hasModule(LOADER);

/** The controller; outside a classic page it is made first. */
export async function loadClassicController(): Promise<ClassicController | undefined> {
  if (!getClassicController() && hasModule(LOADER)) {
    const { loadQivClassic } = await loadModule<{ loadQivClassic(): unknown }>(LOADER);
    await loadQivClassic();
  }
  return getClassicController();
}

/** Loads units of the classic pages, whose functions are then there by their names. */
export async function loadClassicUnits(...units: string[]): Promise<void> {
  const controller = await loadClassicController();
  await new Promise<void>((loaded) => controller?.getY().use(...units, loaded));
}
