/** The side of the square on which a template is laid out, in CSS pixels. */
export const stageSize = 280

/** Shared by pictures, previews and measurements, so that a text stands at the same place in all of them. */
export const widgetBaseCss = `
:root { color-scheme: normal }
html, body { margin: 0; padding: 0; background: transparent; overflow: hidden }
.hw-stage {
  --w-font: "VmWidget", Vazirmatn, Tahoma, sans-serif;
  position: relative;
  width: ${stageSize}px;
  height: ${stageSize}px;
  overflow: hidden;
  direction: rtl;
  font-family: var(--w-font);
}
.hw-stage *, .hw-stage *::before, .hw-stage *::after { box-sizing: border-box }
.hw-still *, .hw-still *::before, .hw-still *::after { animation: none !important; transition: none !important }
`
