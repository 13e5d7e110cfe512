import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../../testing/org';
import { Alerta } from '../../../models/alert';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { AlertaConfigModalComponent } from './alerta-config-modal.component';

describe('the answer to an alert', () => {
  const org = useOrg();
  const earlier = {
    Velmo_fld_seleccionarRespuesta__c: '18',
    Velmo_fld_comentariosRespuesta__c: 'Abre en mayo',
  };

  function open(save = vi.fn().mockResolvedValue(true)) {
    const alerta = new Alerta({
      Id: 'a1',
      Velmo_fld_tipo__c: '82',
      Velmo_fld_gestAlertaSelecResp__c: true,
      Velmo_fld_comentRespuesta__c: true,
      ...earlier,
    });
    const modal = TestBed.createComponent(AlertaConfigModalComponent);
    const close = vi.fn();
    modal.componentInstance.close = close;
    const values = ['18', '20'].map((value) => ({ value, label: `R${value}`, validFor: null }));
    for (const [name, value] of Object.entries({ alerta, values, save }))
      modal.componentRef.setInput(name, value);
    modal.detectChanges();
    const screen = modal.nativeElement as HTMLElement;
    const button = (name: string) =>
      [...screen.querySelectorAll('ion-button')].find(({ textContent }) => textContent === name)!;
    return {
      alerta,
      close,
      save,
      tap: (name: string) => button(name).click(),
      draw: () => modal.detectChanges(),
      marked: () =>
        [...screen.querySelectorAll('[data-refusal] label')].map(({ textContent }) => textContent),
      comment: () => screen.querySelector('input')!,
      async choose(value: string) {
        Object.assign(TestBed.inject(NotificationsService), {
          openPopover: () => Promise.resolve({ value }),
        });
        screen.querySelector<HTMLElement>('button.select')!.click();
        await modal.whenStable();
        modal.detectChanges();
      },
      write(text: string) {
        this.comment().value = text;
        this.comment().dispatchEvent(new Event('input'));
        modal.detectChanges();
      },
    };
  }

  it('marks the comment that it lacks, and stays with it until the org has taken it', async () => {
    const save = vi.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    const form = open(save);
    form.write('');
    await form.choose('20');
    expect(form.marked()).toEqual([]);
    form.tap('Guardar');
    await vi.waitFor(() =>
      expect(org.told).toEqual(['Deben cumplimentarse los campos obligatorios: Comentario']),
    );
    form.draw();
    expect(form.marked()).toEqual(['Comentario']);
    // Another answer needs none.
    await form.choose('18');
    expect(form.marked()).toEqual([]);
    await form.choose('20');
    expect(form.save).not.toHaveBeenCalled();
    form.write('Ya tiene proveedor');

    form.tap('Guardar');
    form.tap('Guardar');
    await vi.waitFor(() => expect(save).toHaveBeenCalledOnce());
    await new Promise((resolve) => setTimeout(resolve));
    expect(form.close).not.toHaveBeenCalled();
    expect(form.comment().value).toBe('Ya tiene proveedor');
    // What the org does not have is not in the record.
    expect(form.alerta).toMatchObject(earlier);

    form.tap('Guardar');
    await vi.waitFor(() => expect(form.close).toHaveBeenCalled());
    expect(save).toHaveBeenLastCalledWith(
      expect.objectContaining({
        Velmo_fld_seleccionarRespuesta__c: '20',
        Velmo_fld_comentariosRespuesta__c: 'Ya tiene proveedor',
      }),
    );
  });

  it('is not sent by who goes back, and the alert keeps the one that the org has', () => {
    const form = open();
    form.write('Ya no abre');
    form.tap('Atrás');
    expect(form.save).not.toHaveBeenCalled();
    expect(form.close).toHaveBeenCalledWith({ alerta: form.alerta, canceled: true });
    expect(form.alerta).toMatchObject(earlier);
  });
});
