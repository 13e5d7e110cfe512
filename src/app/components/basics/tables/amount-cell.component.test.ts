import { Component, signal } from '@angular/core';
import { render } from '../../../../testing/screen';
import { AmountCellComponent } from './amount-cell.component';

@Component({
  template: `
    <table>
      @for (row of rows(); track $index) {
        <tr>
          <td>Barril</td>
          @for (figure of row; track $index) {
            <td [amount]="figure" unit="L"></td>
          }
        </tr>
      }
      <tr>
        <td [amount]="'7'" unit="L"></td>
        <td colspan="2"></td>
      </tr>
    </table>
  `,
  imports: [AmountCellComponent],
})
class VolumesComponent {
  readonly rows = signal([
    ['1.200', '5', '–'],
    ['3', '0,5', '2,25'],
  ]);
}

it('Cell with a number: leaves space for the longest decimals in its column, so that the commas are aligned', () => {
  const table = render(VolumesComponent);
  const paddings = () =>
    [...(table.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[data-room]')].map(
      ({ dataset }) => dataset['room']!.replace('\u00a0', ' '),
    );
  expect(paddings()).toEqual(['', ',5', ',25 L', '', '', '', '']);
  table.componentInstance.rows.update(([first]) => [first]);
  table.detectChanges();
  expect(paddings()).toEqual(['', '', ' L', '']);
});
