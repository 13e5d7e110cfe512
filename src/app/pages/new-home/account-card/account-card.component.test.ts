/*
 * Renders the card with different sales differences and checks which arrow picture appears, if
 * any.
 */
import { render } from '../../../../testing/screen';
import { icnFlechaNegativo, icnFlechaPositivo } from '../../../constants/pictures';
import { AccountCardComponent } from './account-card.component';

// Zero and null both expect an empty list, so neither may fall through to the downward arrow.
it.each([
  ['an upward arrow if it is higher than last year', 0.5, [icnFlechaPositivo]],
  ['a downward arrow if it is lower than last year', -0.5, [icnFlechaNegativo]],
  ['no arrow if it is the same as last year', 0, []],
  ['no arrow if the difference is unknown', null, []],
])(
  'Account card: the sales volume has %s',
  (_, diferenciaAcVentaActualYAnterior, expectedPictures) => {
    const account = { acumuladoAcVentaAnioActual: 100, diferenciaAcVentaActualYAnterior };
    const { nativeElement } = render(AccountCardComponent, { account });
    // Collects every image within the figures, so a surplus arrow fails the test just as a missing
    // one does.
    const pictures = [...(nativeElement as HTMLElement).querySelectorAll('.figure img')];
    expect(pictures.map((picture) => picture.getAttribute('src'))).toEqual(expectedPictures);
  },
);
