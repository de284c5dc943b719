import type { Component } from 'vue';

export interface ContainerProps {
  containerId: string;
  cssClass?: string[];
  embeddedComponent: Component;
  fullScreen?: boolean;
  dialog?: boolean;
  dialogOptions?: { title?: string; style?: string };
  /** The props of the embedded component, under either of the names that classic pages use. */
  componentOptions?: { propValues?: object; propsData?: object };
}

/** What a mounted container offers to the bridge. */
export interface OpenContainer {
  embedded?: object;
  /** Opens its dialog. */
  open(): void;
}
