import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { capitalize } from '@/lib/helpers/formats';
import { history } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { ContributeType } from '@/corvex/components/contribute/contribution';
import routes from './constants/routes';
import MainLayout, { type MainLayoutOptions } from './components/main-layout/main-layout.view';

/** Shows the one layout of the application, on the tab that the address names. */
export default class AppController {
  private lastAddress = '';

  showDefaultScreen(): void {
    this.show({});
  }

  showNote(): void {
    this.show({ defaultTab: Consts.CONTRIBUTE_TYPE_NOTE });
  }

  showFile(): void {
    this.show({ defaultTab: Consts.CONTRIBUTE_TYPE_FILE });
  }

  showUrl(): void {
    this.show({ defaultTab: Consts.CONTRIBUTE_TYPE_URL });
  }

  showEntity(name?: string | null): void {
    this.show({ defaultTab: 'entity', defaultParams: { entityName: name ? capitalize(name) : false } });
  }

  onRouteNotFound(): void {
    if (!App.isStarted) return this.showDefaultScreen();
    history.navigate(this.lastAddress, { replace: true });
    ventChannel.trigger(Events.ROUTE_NOT_FOUND);
  }

  private show(options: MainLayoutOptions): void {
    this.lastAddress = window.location.hash.slice(1);
    const layout = new MainLayout(options);
    layout.on('tab:show', (type: ContributeType) => this.noteTab(type));
    // The address may name it, and would offer it anew.
    layout.on('entity:created', () => {
      if (this.lastAddress.startsWith(routes.CONTRIBUTE_ENTITY)) this.noteTab('entity');
    });
    App.getRegion().show(layout);
  }

  /** A reload leads back to the tab. */
  private noteTab(type: ContributeType): void {
    this.lastAddress = type;
    history.navigate(type, { replace: true });
  }
}
