import { defineComponent, h, type Component } from 'vue'

/** A page that is one view. Several routes draw the same, and differ in the props that each hands to it. */
export const viewPage = <Props extends object>(view: Component<Props>, propsOf: () => Props) =>
  defineComponent({
    setup() {
      const props = propsOf()
      return () => h(view, props)
    },
  })
