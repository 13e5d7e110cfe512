import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input } from '@angular/core';
import { environment } from '../../../../environments/environment';
import { EmailAddressComponent } from '../../../components/accounts/email-address.component';
import type { Account } from '../../../models/account';
import { WebviewService } from '../../../services/screen/webview.service';

type Fact = [title: string, field: keyof Account, unit?: string];

const identity: Fact[] = [
  ['Nombre de la cuenta', 'Name'],
  ['NIF', 'KX_fld_nif__c'],
  ['Estado de distribuidor', 'PKV_fld_deliveryCompStatus__c'],
  ['Teléfono', 'OWTAL_fld_telefono__c'],
  ['Teléfono 2', 'PKV_fld_phone2__c'],
  ['Email distribuidor', 'KX_fld_emailDistribuidor__c'],
  ['Calle', 'KX_fld_dirCalle__c'],
  ['Ciudad', 'KX_fld_dirCiudad__c'],
  ['Código postal', 'KX_fld_dirCodigoPostal__c'],
  ['Dirección territorial', 'KX_fld_DTLectura__c'],
];
const business: Fact[] = [
  ['Proveedor Cerveza', 'PKV_fld_beerSupplier__c'],
  ['Marca Refresco', 'PKV_fld_refreshmentBrand__c'],
  ['Distribuidor Tipo', 'KX_fld_disTipo__c'],
  ['Distribuidor Lumaro', 'Lum_fld_disLumaro__c'],
  ['Aplicación Informática', 'PKV_fld_software__c'],
  ['¿Transmite?', 'PKV_fld_communicate__c'],
  ['Peso (%) cerv. en facturación', 'PKV_fld_billingBeerPerc__c', ' %'],
  ['Peso (%) barril', 'PKV_fld_barrilWeight__c', ' %'],
];
const size: Fact[] = [
  ['Nº rutas preventa', 'PKV_fld_presalesRouteNumber__c'],
  ['Nº especialistas', 'PKV_fld_specialistNumber__c'],
  ['Nº de jefes de equipo y/o venta', 'PKV_fld_salesTeamLeader__c'],
  ['Nº rutas de reparto', 'PKV_fld_deliveryRoutesNum__c'],
];

/** "Datos Generales": contact data, business facts and size of a distributor. */
@Component({
  selector: 'app-general-data',
  templateUrl: 'general-data.page.html',
  styleUrl: 'general-data.page.css',
  imports: [EmailAddressComponent, NgTemplateOutlet],
})
export class GeneralDataPage {
  readonly account = input.required<Account>();

  protected readonly facts = { identity, business, size };
  protected readonly mapPictureUrl = environment.mapPictureUrl;

  private readonly webview = inject(WebviewService);

  protected textOf([, field, unit = '']: Fact): string {
    const value: unknown = this.account()[field];
    if (typeof value === 'boolean') return value ? 'Sí' : 'No';
    return value === '' ? '–' : `${value as string}${unit}`;
  }

  protected openUrl(): void {
    void this.webview.openSafari(environment.mapReportUrl);
  }
}
