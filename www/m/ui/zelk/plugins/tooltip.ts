import { shallowRef } from 'vue';
import { createComponent } from '@/lib/vue';
import TooltipPlugin from './TooltipPlugin.vue';

interface TooltipProps {
  message: string;
  target: Element;
}

/** Shows a tooltip at once, for an element that has none of its own. It goes when the pointer or the focus does. */
function create(props: TooltipProps): void {
  const place = document.createElement('div');
  document.body.append(place);
  const shown = shallowRef<{ show(): void }>();
  const onHide = () => {
    tooltip.destroy();
    place.remove();
  };
  const tooltip = createComponent(TooltipPlugin, { ...props, ref: shown, onHide });
  tooltip.mount(place);
  shown.value?.show();
}

export default { create };
