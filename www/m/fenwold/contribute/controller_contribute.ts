import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { capitalize } from '@/lib/helpers/formats';
import { history } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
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
    App.getRegion().show(new MainLayout(options));
  }
}
