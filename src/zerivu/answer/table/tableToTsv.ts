/** Returns the cell's text. Its formulas are written as their TeX source. */
function cellText(cell: HTMLTableCellElement) {
  const copy = cell.cloneNode(true) as HTMLElement
  for (const formula of copy.querySelectorAll('.katex')) {
    const tex = formula.querySelector('annotation[encoding="application/x-tex"]')?.textContent
    formula.replaceWith(tex ? `$${tex}$` : (formula.textContent ?? ''))
  }
  return copy.textContent!.replace(/\s+/g, ' ').trim()
}

/** Writes a table as spreadsheets read it: cells between tabs, rows on lines. */
export const tableToTsv = (table: HTMLTableElement) =>
  Array.from(table.rows, row => Array.from(row.cells, cellText).join('\t')).join('\n')
